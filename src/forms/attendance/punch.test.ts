/*
 * These tests run the punch page in a browser against a simulated backend and check both the texts
 * shown and the request bodies sent. Most of them steer one uncertainty: a response that is
 * refused, lost or held back, a slow position, or a clock that passes midnight. What they protect
 * is that a punch isn't silently overwritten, and that a photo stays with the record it was taken
 * for. Waiting for a status text before the next click matters, because a punch made before the
 * status has loaded asks for confirmation.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, fillStorage, phone } from '../../../tests/harness'
import { here, sensors } from '../../../tests/sensors'
import { today } from '../../core/utils/dates'

const { address } = here

/** Both pages, each with its punch service and the format in which the next punch sends photos. */
const pages = [
  ['qelydkq', 'attendance/punch', expect.objectContaining({ file_realname: expect.any(String) })],
  ['ydkq', 'WebAPI/api/ydkq/AddhrOAWorkInout', expect.any(String)],
] as const

/**
 * Retries until the text is visible, so it also serves as the wait for the step before it.
 */
const isShown = (text: string) => expect.element(screen.getByText(text, { exact: true })).toBeVisible()

async function takePhoto() {
  await control('qdpz').click()
  await screen.getByRole('dialog').getByText('拍照').click()
}

test.each(pages)(
  '%s records the punches of a day with their places and photos',
  async (page, service, photo) => {
    const it = await phone()
    const opened = it.open(`views/hr/${page}`)
    await isShown('未签到')
    // A photo needs the record of a punch, and there is none yet.
    await expect.element(control('qdpz')).toBeDisabled()
    await control('qiandaobtn').click()
    await isShown('已签到')
    await takePhoto()
    await answer('上传成功')
    await expect.element(button('照片1')).toBeVisible()

    const question = '您已经进行了签到，如果再次签到，会更新考勤数据，请确认'
    await control('qiandaobtn').click()
    await answer(question, '取消')
    await control('qiandaobtn').click()
    await answer(question, '确认')
    // Exactly two bodies are expected, so the cancelled attempt sent nothing. The first has no
    // photos; the second carries the one added in between, as a file record or as a name,
    // depending on the server.
    const punch = { in_inout_flag: '0', in_gps_addr: address, in_jd: 120.15, in_wd: 30.28 }
    await vi.waitFor(() =>
      expect(it.bodies(service)).toEqual([
        { ...punch, CheckinPhotos: [] },
        { ...punch, CheckinPhotos: [photo] },
      ]),
    )
    opened.close()

    // A newly opened page has no memory of the photo, so it must come from the server.
    it.open(`views/hr/${page}`)
    await expect.element(button('照片1')).toBeVisible()
    await control('qiantuibtn').click()
    await isShown('已签退')
    // The check-in photo doesn't leak into the check-out, which has its own list.
    expect(it.bodies(service).at(-1)).toEqual({ ...punch, in_inout_flag: '1', CheckOutPhotos: [] })
    const record = it.backend.tables.rows('oa_work_inout').at(-1)
    expect(record).toMatchObject({ in_work_addr: address, out_work_addr: address })
  },
)

// The window is 600,000 ms, or 10 minutes, and the limit itself is outside: after 9 minutes the
// record still takes photos, after 10 it doesn't.
test.each([
  [9, '还没有照片', false],
  [10, '已过拍照时间', true],
])('%i minutes after a punch a reopened page shows %s', async (minutes, text, isDisabled) => {
  const it = await phone()
  const opened = it.open('views/hr/qelydkq')
  await isShown('未签到')
  await control('qiandaobtn').click()
  await isShown('已签到')
  opened.close()
  // The stored time is moved back instead of the clock, so the work day stays the same.
  localStorage.setItem(
    '$checkintime',
    String(Number(localStorage.getItem('$checkintime')) - minutes * 60_000),
  )
  it.open('views/hr/qelydkq')
  await isShown(text)
  expect(control('qdpz').element()).toHaveProperty('disabled', isDisabled)
  await expect.element(control('qtpz')).toBeDisabled()
})

test('a punch that the server has accepted counts, even if the phone can store nothing', async () => {
  const it = await phone()
  it.open('views/hr/qelydkq')
  await isShown('未签到')
  // The time of the punch is stored before the answer is read. If a full storage threw there, the
  // page would not show the accepted punch.
  fillStorage()
  await control('qiandaobtn').click()
  await isShown('已签到')
  await expect.element(control('qdpz')).toBeEnabled()
})

test('a punch that may replace an unknown one asks first', async () => {
  const it = await phone()
  // The refused status leaves it open whether a check-in exists, hence the question before the
  // first punch.
  it.setResponse('attendance/today', 'refuse')
  it.setResponse('attendance/punch', 'lose')
  it.open('views/hr/qelydkq')
  const question = '今日考勤状态未确认，如果您已经签到，再次签到会更新考勤数据，请确认'
  await control('qiandaobtn').click()
  await answer(question, '取消')
  expect(it.bodies('attendance/punch')).toEqual([])

  it.setResponse('attendance/today', 'answer')
  await button('重新加载').click()
  // Now the status is known, so the next click sends without a question. Its response is still set
  // to be lost.
  await isShown('未签到')
  await control('qiandaobtn').click()
  await vi.waitFor(() => expect(it.bodies('attendance/punch')).toHaveLength(1))
  // The server may have recorded the punch whose response was lost. The other one is still known.
  await isShown('状态未知')
  await isShown('未签退')
  it.setResponse('attendance/punch', 'answer')
  // The lost response made the check-in unknown again, which brings back the same question.
  await control('qiandaobtn').click()
  await answer(question, '确认')
  await isShown('已签到')
  expect(screen.getByText('今日考勤状态未确认').elements()).toEqual([])
})

test('a punch can be made while the status is loading, which then leaves it as it is', async () => {
  const it = await phone()
  // The status is held back until the test resolves it, after the punch has been accepted.
  const { promise, resolve } = Promise.withResolvers<Response>()
  it.setResponse('attendance/today', () => promise)
  it.open('views/hr/qelydkq')
  await control('qiandaobtn').click()
  await answer('今日考勤状态未确认', '确认')
  await isShown('已签到')
  // This status was requested before the punch and doesn't include it. Its time window is taken
  // over, but the check-in must stay done; the check-out, not sent meanwhile, becomes known from
  // it.
  resolve(Response.json({ isSucceed: true, executedModel: { inTime: '08:00-09:00' } }))
  await isShown('08:00-09:00')
  await isShown('已签到')
  await isShown('未签退')
})

test('a punch goes out without a position that takes too long', async () => {
  const it = await phone()
  // A position that never arrives: the punch waits 3 seconds at most and then goes out with empty
  // fields.
  sensors.position = () => new Promise(() => {})
  it.open('views/hr/qelydkq')
  await isShown('未签到')
  await control('qiandaobtn').click()
  await isShown('已签到')
  expect(it.bodies('attendance/punch')).toMatchObject([{ in_gps_addr: '', in_jd: '' }])
})

test('a punch waits for a pending position, and its photo shows where it was made', async () => {
  const it = await phone()
  const { promise, resolve } = Promise.withResolvers<typeof here>()
  sensors.position = () => promise
  // The coordinates arrive but their address doesn't, so the service's placeholder 空 is sent, and
  // it also becomes the watermark of the photo.
  it.setResponse('/office/address', 'lose')
  it.open('views_wf2/hr/qelydkq')
  await isShown('未签到')
  await control('qiandaobtn').click()
  await isShown('获取位置中...')
  resolve(here)
  await isShown('已签到')
  expect(it.bodies('attendance/punch')).toMatchObject([{ in_gps_addr: '空', in_jd: 120.15 }])
  await takePhoto()
  await answer('上传成功')
  // The upload's fields arrive as text, so the number 1 and the value true are expected as
  // strings.
  const photo = { save_type: '1', form_type: '上班签到', is_watermark: 'true', watermark_address: '空' }
  expect(it.bodies('file/upload')).toMatchObject([photo])
})

// With "lose" the photo isn't stored, so the retry has to send it again: 2 requests. With
// "loseAnswer" it is stored and just the answer is missing, so the retry finds it in the list: 1
// request.
test.each([
  ['qelydkq', 'file/upload', 'lose', 'file/list', 2],
  ['qelydkq', 'file/upload', 'loseAnswer', 'file/list', 1],
  ['ydkq', 'WebAPI/api/ydkq/SaveCheckImgs', 'lose', 'WebAPI/api/ydkq/GetTodayCheckedStatus', 2],
  ['ydkq', 'WebAPI/api/ydkq/SaveCheckImgs', 'loseAnswer', 'WebAPI/api/ydkq/GetTodayCheckedStatus', 1],
] as const)(
  '%s keeps a photo, and stores it once (%s: %s)',
  async (page, sendService, fault, listService, tries) => {
    const it = await phone()
    const opened = it.open(`views/hr/${page}`)
    await isShown('未签到')
    await control('qiandaobtn').click()
    await isShown('已签到')
    it.setResponse(sendService, fault)
    // The list fails too, so the page can't find out at once whether the photo arrived and has to
    // keep it.
    it.setResponse(listService, 'lose')
    await takePhoto()
    await answer('上传失败')
    await isShown('照片还没有上传')
    for (const service of [sendService, listService]) it.setResponse(service, 'answer')
    await button('重试').click()
    await answer('上传成功')
    await expect.element(button('照片1')).toBeVisible()
    expect(it.bodies(sendService)).toHaveLength(tries)
    opened.close()
    it.open(`views/hr/${page}`)
    // The reopened page shows what the server holds: one photo, not two.
    await expect.poll(() => screen.getByCSS('.downloadimg').elements()).toHaveLength(1)
  },
)

/** After a check-in with a photo that couldn't be sent, the page stays open past midnight. */
async function stayOvernight() {
  // Hour 24 of today is the midnight that ends it, also at the end of a month.
  const midnight = new Date().setHours(24, 0, 0, 0)
  // Just the date is faked. Real timers keep running, which the retries and waits of the tests
  // depend on.
  vi.useFakeTimers({ toFake: ['Date'], now: midnight - 60_000 })
  onTestFinished(() => void vi.useRealTimers())
  const it = await phone()
  it.open('views/hr/qelydkq')
  await isShown('未签到')
  await control('qiandaobtn').click()
  // The refusal leaves an unsent photo on the page, tied to the record of this check-in.
  it.setResponse('file/upload', 'refuse')
  await takePhoto()
  await answer('服务器拒绝')
  vi.setSystemTime(midnight)
  return it
}

test('a page that stays open overnight begins the new day', async () => {
  const it = await stayOvernight()
  it.setResponse('attendance/today', 'lose')
  it.setResponse('attendance/punch', () => Response.json({ isSucceed: true, executedModel: { mainID: 7 } }))
  // Stands for the user's return to the page, which then requests the status again.
  document.dispatchEvent(new Event('visibilitychange'))
  await expect.element(control('qdpz')).toBeDisabled()
  // The status is lost, but the date has changed, so yesterday's check-in and its retry button
  // must not show as today's.
  expect(button('重试').elements()).toEqual([])
  await control('qiandaobtn').click()
  await answer('今日考勤状态未确认', '确认')
  await expect.element(control('qdpz')).toBeEnabled()
  // The new check-in has another record key, which discards the photo taken for the old one.
  expect(screen.getByText('照片还没有上传').elements()).toEqual([])
  await isShown(today())
  await isShown('已签到')
  // This status has neither a record key nor a work day. The key 7 from the punch must survive it,
  // since both belong to the phone's date.
  const status = { todayIsCheckIn: true }
  it.setResponse('attendance/today', () => Response.json({ isSucceed: true, executedModel: status }))
  await button('重新加载').click()
  await isShown('未签退')
  await expect.element(control('qdpz')).toBeEnabled()
})

test('a photo that could not be sent outlasts midnight, but not its work day', async () => {
  // Taken before the clock moves, so this is the day that ends at midnight.
  const todayWorkDate = today()
  const it = await stayOvernight()
  const status = { todayIsCheckIn: true, checkInPhotoModels: [] }
  it.setResponse('attendance/today', () =>
    Response.json({ isSucceed: true, executedModel: { ...status, todayWorkDate } }),
  )
  document.dispatchEvent(new Event('visibilitychange'))
  await isShown(todayWorkDate)
  await button('重试').click()
  await answer('服务器拒绝')
  const [first, second] = it.bodies('file/upload') as { form_id: string }[]
  // The server still names the old work day, so the record is kept and the retry goes to the same
  // one as the first attempt.
  expect(second!.form_id).toBe(first!.form_id)

  // The backend's own status names the new day. The record is now older than the work day, so its
  // key is dropped and the unsent photo with it.
  it.setResponse('attendance/today', 'answer')
  document.dispatchEvent(new Event('visibilitychange'))
  await isShown('未签到')
  expect(screen.getByText('照片还没有上传').elements()).toEqual([])
  await expect.element(control('qdpz')).toBeDisabled()
})

test('a check-out after midnight keeps its photos when the status then names the day before', async () => {
  const todayWorkDate = today()
  // Half past midnight, while the server will still count the punch to the day before.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(24, 30, 0, 0) })
  onTestFinished(() => void vi.useRealTimers())
  const it = await phone()
  const { promise, resolve } = Promise.withResolvers<Response>()
  it.setResponse('WebAPI/api/ydkq/GetTodayCheckedStatus', () => promise)
  it.open('views/hr/ydkq')
  await control('qiantuibtn').click()
  await answer('今日考勤状态未确认', '确认')
  await expect.element(control('qtpz')).toBeEnabled()
  // The check-out was noted under the phone's new date, and the status now names an earlier day. A
  // record is dropped for a later work day, not for an earlier one, so photos can still be added.
  resolve(Response.json({ isSucceed: true, executedModel: { todayWorkDate } }))
  await isShown(todayWorkDate)
  await expect.element(control('qtpz')).toBeEnabled()
})
