/*
 * Drives the going-out request form in a browser and checks both what the page shows and which
 * bodies reach the backend of the test's phone. Each test opens its own phone, and most start from
 * savedRequest, which leaves a stored request on screen. The newest flow instance links the
 * helpers and the checks, so reopen needs a request that was saved before. Switching the response
 * of one endpoint brings about the failures, and switching it back lets the same page recover.
 */
import { expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import {
  answer,
  button,
  control,
  phone,
  picture,
  type Phone,
  type ResponseMode,
} from '../../../tests/harness'

// Only the picking of a photo is replaced; the rest of the camera module stays real.
vi.mock(import('../../platform/camera'), async (camera) => ({
  ...(await camera()),
  pickPhoto: () => picture('IMG.a_01.png'),
}))

/**
 * Quotes, a backslash, an angle bracket and a line break have to survive JSON nested within JSON
 * and come back unchanged into the fields.
 */
const out = { out_area: '杭州"第一\\医院\'<b>', out_date: '2026-12-30', out_memo: '拜访\n客户' }
/**
 * Columns that nobody has filled in are still sent, as empty strings.
 */
const record = { ...out, back_date: '', back_gps_address: '', back_gps_jd: '', back_gps_wd: '' }

async function fill() {
  for (const [name, value] of Object.entries(out)) await control(name).fill(value)
}

/** Saves a going-out request and leaves its page open. */
async function savedRequest(it: Phone) {
  it.open('views/qelwcsq/Apply', { flow_versionid: 101, flow_attach_savetype: 1 })
  await fill()
  await control('saveinfobtn').click()
  await answer('保存数据成功')
}

/** Opens the saved request again, as the to-do list does. */
function reopen(it: Phone) {
  // The last instance is the request saved most recently; the page expects its key under another
  // spelling.
  const { buzpkid: buzPKID, instanceid: flow_instanceid } = it.backend.flows.views.instances.at(-1)!
  return it.open('views/qelwcsq/Examine', { buzPKID, flow_instanceid, flow_versionid: 101 })
}

test('a request is started by its first save and updated by the next', async () => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await control('saveinfobtn').click()
  await answer('请填写外出地点！')
  // The failed check must stop the save before anything is sent.
  expect(it.bodies('flow/start')).toEqual([])

  await fill()
  await control('saveinfobtn').click()
  await answer('保存数据成功')
  const [started] = it.bodies('flow/start') as Record<string, unknown>[]
  // Comparing the list of keys pins their order as well as their names.
  expect(Object.keys(started!)).toEqual([
    'flow_versionid',
    'flow_title',
    'flow_fileno',
    'flow_archno',
    'flow_archname',
    'flow_spman',
    'UseOAuthAsUserInfo',
    'buzjsonstring',
    'BuzTableDMLData',
  ])
  // Parsed before comparing, so the order of the columns doesn't matter here, unlike in the update
  // below.
  expect(JSON.parse(String(started!.buzjsonstring))).toEqual(record)

  await control('out_area').fill('宁波')
  await control('saveinfobtn').click()
  await expect.element(screen.getByRole('status').getByText('保存成功')).toBeVisible()
  // Still one start after two saves: the second one found the record's key and updated instead.
  expect(it.bodies('flow/start')).toHaveLength(1)
  // BuzJSON is compared as text, so the column order counts, and all columns are sent although
  // only out_area has changed.
  expect(it.bodies('record/update')).toEqual([
    {
      TableName: 'oa_hr_out',
      PKFieldName: 'oa_hr_out_id',
      BuzPKID: it.backend.flows.views.instances.at(-1)!.buzpkid,
      BuzJSON: JSON.stringify({
        out_area: '宁波',
        out_date: '2026-12-30',
        back_date: '',
        out_memo: '拜访\n客户',
        back_gps_address: '',
        back_gps_jd: '',
        back_gps_wd: '',
      }),
    },
  ])
})

test('nothing is written before the request has been read', async () => {
  const it = await phone()
  await savedRequest(it)
  // Holds the answer back, so that the page can be examined while it is still loading.
  const held = Promise.withResolvers<void>()
  it.setResponse('record/single', async () => {
    await held.promise
    return Response.json({ isSucceed: false, errorMsgTxt: '暂时不能读取' })
  })
  reopen(it)
  await expect.element(control('saveinfobtn')).not.toBeInTheDocument()
  held.resolve()
  await answer('暂时不能读取')
  await expect.element(control('saveinfobtn')).not.toBeInTheDocument()

  it.setResponse('record/single', 'answer')
  await button('重新加载').click()
  await expect.element(control('out_area')).toHaveValue(out.out_area)
  // Neither the failed load nor the retry may write, or blank fields could replace the stored
  // ones.
  expect(it.bodies('record/update')).toEqual([])
})

test('a link with only the instance id still opens the record', async () => {
  const it = await phone()
  await savedRequest(it)
  const { instanceid } = it.backend.flows.views.instances.at(-1)!
  // Without buzPKID the page has to find the record's key through the instance.
  it.open('views/qelwcsq/Apply', { flow_instanceid: instanceid, flow_versionid: 101 })
  await expect.element(control('out_area')).toHaveValue(out.out_area)
})

test.each<[ResponseMode, string]>([
  ['lose', '网络不给力，请稍后重试'],
  ['refuse', '服务器拒绝'],
])('a failed save (%s) keeps the input and can be retried', async (mode, message) => {
  const it = await phone()
  it.open('views/qelwcsq/Apply', { flow_versionid: 101 })
  await fill()
  it.setResponse('flow/start', mode)
  await control('saveinfobtn').click()
  await expect.element(screen.getByText(message)).toBeVisible()
  // Only the refusal has to be answered before going on.
  if (mode === 'refuse') await answer(message)
  await expect.element(control('out_memo')).toHaveValue(out.out_memo)

  // The second save goes out without filling in the form again, so it relies on the kept input.
  it.setResponse('flow/start', 'answer')
  await control('saveinfobtn').click()
  await answer('保存数据成功')
})

test('a photo taken right after the first save is filed under the request', async () => {
  const it = await phone()
  await savedRequest(it)
  await screen.getByRole('tab', { name: '附件' }).click()
  await control('imageuploader').click()
  await button('从相册选择').click()
  await answer('上传成功')
  const { buzpkid } = it.backend.flows.views.instances.at(-1)!
  const [parts] = it.bodies('file/upload') as Record<string, string | File>[]
  expect(Object.entries(parts!).slice(0, 6)).toEqual([
    ['save_type', '1'],
    ['form_type', '外出申请'],
    ['form_id', String(buzpkid)],
    ['file_clienttype', '2'],
    ['is_watermark', 'false'],
    ['is_thumbnail', 'false'],
  ])
  // The picked name IMG.a_01.png wouldn't match, as digits must follow IMG; only its extension
  // remains.
  expect(parts!.file_name).toMatch(/^\d{1,8}IMG\d{13}\.png$/)

  it.setResponse('file/delete', 'refuse')
  await screen.getByRole('button', { name: /^删除\d+IMG/ }).click()
  await answer('确定删除', '是')
  await answer('服务器拒绝')
  // A refused deletion must leave the photo in the list, even though the user confirmed it.
  await expect.element(screen.getByText(/^\d+IMG/)).toBeVisible()
})

test('opening the list of agreements replaces a typed opinion', async () => {
  const it = await phone()
  await savedRequest(it)
  await control('appIdea').fill('请尽快')
  await control('oaSPYJValue').click()
  await button('取消').click()
  // Opening the list already applies 同意, and cancelling doesn't bring the typed text back.
  await expect.element(control('appIdea')).toHaveValue('同意')
  await control('oaSPYJValue').click()
  await button('不同意').click()
  await expect.element(control('appIdea')).toHaveValue('不同意')
})

test('the flow chart is fetched on each visit to its tab', async () => {
  const it = await phone()
  await savedRequest(it)
  expect(it.bodies('flow/chart')).toEqual([])
  for (const visits of [1, 2]) {
    await screen.getByRole('tab', { name: '流程图' }).click()
    await expect.element(screen.getByRole('img', { name: '流程图' })).toBeVisible()
    // The count is cumulative: one request after the first visit, two after the second.
    expect(it.bodies('flow/chart')).toHaveLength(visits)
    // Leaving the tab makes the next click a new visit.
    await screen.getByRole('tab', { name: '基本信息' }).click()
  }
})
