/*
 * Tests the personal file and the course exam on a simulated phone, on the current pages as well
 * as the legacy ones. The helper opened prepares the demo data and opens a form; fileOf and writes
 * then show what reached the backend. Much of it concerns saves that go wrong: refused,
 * unconfirmed or in conflict with another change, where nothing may be lost or stored twice.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import * as user from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { settled } from '../../../tests/waiting'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * The callback runs before the form opens, so the page already loads the data and responses it
 * sets.
 */
async function opened(path: string, given?: (it: Phone) => unknown) {
  const it = await phone()
  given?.(it)
  await user.openNew(it, path)
  return it
}

/**
 * Looks the row up anew at each call. After withoutFile it may be used only once the test has
 * created a file.
 */
const fileOf = ({ backend }: Phone) => backend.tables.find('oa_employee_arch', 'employee_no', 'A001')!
const withoutFile = ({ backend }: Phone) => backend.tables.remove('oa_employee_arch', 'employee_no', 'A001')
const writes = (it: Phone) => it.sent.filter(user.isWrite).map(({ service }) => service)

async function refused(message: string) {
  await user.press('saveinfobtn')
  await user.reply(message)
}

// The number in the second case is filled in but gets the message of an empty one, so its form is
// checked too.
test.each([
  [{ nation: '', school: '' }, '请录入民族！'],
  [{ mobile_phone: '12345678901', email: '' }, '请录入手机号码信息！'],
  [{ hj_province: '浙江省' }, '请录入户籍所在街道！'],
  [{ home_province: '江苏省', home_city: '南京市', home_q: '鼓楼区' }, '请录入家庭住址所在街道！'],
])('%o is neither saved nor submitted: %s', async (values, message) => {
  const it = await opened('views/qelmyarch/Apply')
  await user.fill(values)
  // Submitting saves changes first, so this one press covers both: neither the save nor the
  // submission may send a write.
  await user.press('subbtn')
  await user.reply(message)
  expect(writes(it)).toEqual([])
})

const focused = () => (document.activeElement as HTMLInputElement).name

test('choosing an area clears the lower levels and leaves the other address alone', async () => {
  await opened('views/qelmyarch/Apply')
  await user.fill({ hj_province: '江苏省', hj_city: '南京市', hj_q: '鼓楼区' })
  await user.fill({ hj_province: '上海市' })
  expect(['hj_city', 'hj_q', 'hj_jd', 'home_jd'].map(user.valueShown)).toEqual(['', '', '', '城东街道'])
  await user.press('hj_city')
  // The cities offered must follow the new province and not the 江苏省 chosen before.
  expect(shown.dialogs[0]).toMatchObject({ rows: [{ text: '上海市' }] })
})

test('a required street leads to its province, which has to be chosen first', async () => {
  await opened('views/qelmyarch/Apply', (it) => Object.assign(fileOf(it), { hj_jd: null, hj_area_id: null }))
  expect(user.visibleElements('[data-field=hj_jd] .required')).toHaveLength(1)
  await refused('请录入户籍所在街道！')
  // A street cannot be chosen without its province, so the focus goes to where the user has to
  // begin.
  await expect.poll(focused).toBe('hj_province')
  await user.press('home_jd')
  await expect.poll(focused).toBe('home_province')
  // Pressed again with the focus already on the province, the street still must not open a choice.
  await user.press('home_jd')
  expect(shown.dialogs).toEqual([])
})

test('the Tab key passes an empty address', async () => {
  await opened('views/qelmyarch/Apply', (it) => Object.assign(fileOf(it), { hj_jd: null, hj_area_id: null }))
  user.visibleElements('[name=hj_province]')[0]!.focus()
  const passed = []
  for (let step = 0; step < 4; step++) {
    await userEvent.keyboard('{Tab}')
    // Waiting after each key gives a redirected focus time to show. A field that sent the user
    // back to the province would appear in the list.
    await settled()
    passed.push(focused())
  }
  expect(passed).toEqual(['hj_city', 'hj_q', 'hj_jd', 'home_province'])
})

test('submitting saves changes first, and stops if the save is refused', async () => {
  const it = await opened('views/qelmyarch/Apply')
  await user.fill({ weixin: 'chenxw' })
  it.setResponse('record/update', 'refuse')
  await user.press('subbtn')
  await user.reply('保存主单数据失败,服务器拒绝')
  // Status 0 shows that the submission was not sent after the refused save.
  expect(fileOf(it).arch_status).toBe(0)
  it.setResponse('record/update', 'answer')
  await user.press('subbtn')
  expect(fileOf(it)).toMatchObject({ weixin: 'chenxw', arch_status: 1, hj_jd: '城东街道' })
  expect([stack.length, shown.toast]).toEqual([0, '提交成功'])
  // The identity number must not stay behind in the browser's storage once the file is submitted.
  expect(JSON.stringify(localStorage)).not.toContain(fileOf(it).id_card)
})

test('a legacy submission takes the changes along, complete or not, and stores an open row first', async () => {
  const it = await opened('views/myarch/Apply')
  await user.fill({ mobile_phone: '13800138000', school: '' })
  await user.openTab('学习经历')
  await user.press('addchanp')
  await user.fill({ school: '浙江大学' })
  await user.openTab('基本信息')
  // Changes the stored file behind the open form, which makes the submission ask whether to go on.
  // The new bank name must survive, since the user did not touch that field.
  fileOf(it).bank_name = '招商银行'
  await user.press('subbtn')
  await user.reply('单据已被他人修改', '继续保存')
  // Keeps only the writing methods of the legacy controller; other requests give an empty list,
  // which flatMap drops.
  const wrote = it.sent.flatMap(({ service }) => /myarch\/((add|update|main).*)/.exec(service)?.[1] ?? [])
  // The open row is stored first. No updateMainInfo appears between them, because main_submit
  // carries the changed fields itself.
  expect(wrote).toEqual(['addStudyInfo', 'main_submit'])
  expect(fileOf(it)).toMatchObject({
    mobile_phone: '13800138000',
    school: '',
    bank_name: '招商银行',
    arch_status: 1,
  })
  expect([stack.length, shown.toast]).toEqual([0, '提交成功'])
})

test('a user without a file sees a message and cannot save', async () => {
  await opened('views/qelmyarch/Apply', withoutFile)
  await user.reply('没有找到您的档案')
  expect(['saveinfobtn', 'subbtn', 'imageuploader'].filter(user.inReach)).toEqual([])
})

test.each(['views/qelmyarch', 'views_wf2/qelmyarch', 'views/myarch'])(
  '%s stores documents under the employee and shows the newest photo',
  async (folder) => {
    const it = await opened(`${folder}/Apply`)
    const owner = String(fileOf(it).employee_id)
    it.backend.files.keep(new Blob(['old']), 'old.jpg', {
      form_id: owner,
      form_type: '人员档案证照',
      file_clienttype: 2,
    })
    await user.photo('imageuploaderht')
    await user.photo('imageuploader1')
    expect(it.backend.files.of(owner, '人员档案附件离职证明')).toHaveLength(1)
    expect(user.visibleElements('.downfile').map((file) => file.closest('section')?.id)).toEqual([
      'item10mobile',
    ])
    // The width is above 0 only once the browser has decoded a real image. The older file holds
    // just the text "old", so showing that one would fail here.
    await expect
      .poll(() => (user.visibleElements('#photo_img')[0] as HTMLImageElement).naturalWidth)
      .toBeGreaterThan(0)
    expect(user.visibleElements('img#photo_img100')).toEqual([])
  },
)

/**
 * Fills the columns that the legacy page requires, except employee_name. That one comes from the
 * loaded identity, or is entered by the test where the server returns none.
 */
const newFile = {
  sex: '女性',
  embrace: '群众',
  nation: '汉族',
  borth_date: '1990-02-03',
  borth_area: '丽水',
  hj_xz: '城镇',
  hj_area: '杭州',
  bank_name: '建行',
  id_card: '33110219900203002X',
  id_card_xq: '2040-04-05',
  home_address: '永丰路',
  edu_level: '本科',
  school: '浙江大学',
  grad_date: '2012-06-07',
  mobile_phone: '139',
  sb_pay: '6217',
}

test('the legacy page creates one file despite a lost response, then offers rows and documents', async () => {
  const it = await opened('views/myarch/Apply', withoutFile)
  // Documents need a stored file, so the upload button must be absent now and present after the
  // first save.
  expect(user.inReach('imageuploader')).toBeUndefined()
  it.setResponse('WebAPI/api/myarch/addMainInfo', 'loseAnswer')
  await user.saveNew(newFile)
  await user.saveNew({ qq: '10001' })
  // The first save reached the server and only its answer was lost. The second has to find that
  // file and update it, which the stored qq confirms.
  expect(it.bodies('WebAPI/api/myarch/addMainInfo')).toHaveLength(1)
  expect(user.inReach('imageuploader')).toBeTruthy()
  await user.addRow('学习经历', { school: '丽水中学' })
  const { employee_id, employee_arch_id, qq } = fileOf(it)
  expect([qq, it.backend.tables.rows('oa_employee_study')]).toMatchObject([
    '10001',
    [{ employee_id, employee_arch_id }],
  ])
})

test('a file is not added again after a lost response, even if the server filled in more columns', async () => {
  const it = await opened('views/myarch/Apply', (given) => {
    withoutFile(given)
    // The page opens without any identity, so the record sent later lacks columns that the server
    // fills in itself. The normal answer is restored before saving, so that the file can be found
    // again.
    given.setResponse('WebAPI/api/myarch/getdetail', () =>
      Response.json({ isSucceed: true, executedModel: null }),
    )
  })
  it.setResponse('WebAPI/api/myarch/getdetail', 'answer')
  it.setResponse('WebAPI/api/myarch/addMainInfo', 'loseAnswer')
  await user.fill({ employee_name: '陈晓雯', ...newFile })
  await user.press('saveinfobtn')
  // Closes the messages raised by the lost response, however many there are; their wording does
  // not matter here.
  while (shown.dialogs.length) await user.reply('')
  await user.saveNew({ qq: '10001' })
  expect(it.bodies('WebAPI/api/myarch/addMainInfo')).toHaveLength(1)
  const file = it.backend.tables.get('oa_employee_arch', 'qq', '10001')
  await user.photo('imageuploader')
  // The photo is found under the employee's id only if the form took that id over from the file it
  // found.
  expect(it.backend.files.of(String(file.employee_id), '人员档案附件')).toHaveLength(1)
  expect(file.employee_id).toBeTruthy()
})

test('a file that holds no name can be saved', async () => {
  const it = await opened('views/qelmyarch/Apply', (given) => (fileOf(given).employee_name = null))
  await user.saveNew({ qq: '10001' })
  // The missing name must stay null and not turn into an empty text.
  expect(fileOf(it)).toMatchObject({ qq: '10001', employee_name: null })
})

test('saving an exam waits for a pending photo upload', async () => {
  const it = await opened('views/qelmycourseks/Apply')
  await user.fill({ course_df: '88' })
  await user.press('imageuploader')
  // Holding begins before the photo is taken, so its upload is still under way when the save is
  // pressed.
  const release = it.hold()
  await user.press('拍照')
  await user.press('saveinfobtn')
  release()
  // The upload must be reported before the save, which shows that the save waited.
  await user.reply('上传成功')
  await user.reply('保存成功')
})

test.each(['qelmycourseks', 'mycourseks'])('%s saves nothing for a user without an exam', async (folder) => {
  // Empties the exam table before the form opens, so no exam is assigned.
  const it = await opened(`views/${folder}/Apply`, ({ backend }) =>
    backend.tables.rows('train_course_ks').splice(0),
  )
  await refused('你没有考试！')
  expect([writes(it), user.inReach('imageuploader')]).toEqual([[], undefined])
})

test('an exam needs its score and then a photo, and a refusal keeps the score', async () => {
  const it = await opened('views/qelmycourseks/Apply')
  await refused('请录入考试得分！')
  await user.fill({ course_df: '88' })
  await refused('请上传考试照片！')
  await user.photo('imageuploader')
  // Score and photo are complete now, so the refusal comes from the server and the user must be
  // able to try again without retyping.
  it.setResponse('function/procedure', 'refuse')
  await refused('保存失败请联系系统管理员')
  expect(user.valueShown('course_df')).toBe('88')
})
