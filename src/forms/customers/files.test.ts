/*
 * Tests the customer profile pages and the sales page against a simulated backend, mainly where a
 * save could lose, duplicate or overwrite data. Responses are lost or refused through setResponse,
 * and the result is read from the backend's tables as well as from the screen. Some tests change a
 * stored record directly, to imitate a change made elsewhere. Such a change has to come before the
 * page loads the record, unless the conflict itself is tested.
 */
import { expect, test } from 'vitest'
import {
  expectWrites,
  fill,
  openNew,
  openTab,
  photo,
  pick,
  press,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sentTo,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'

const newcomer = {
  client_name: '欧阳明月',
  unit_name: '滨江区人民医院',
  client_level: 'A级',
  borth_date: '1980-05-20',
}

/**
 * Leaves the page open with an existing customer picked, so what follows edits or deletes that
 * record instead of adding one.
 */
async function onFileOf(name: string, page = 'views/qelkhzl/Apply') {
  const it = await phone()
  await openNew(it, page)
  await pick('khmc', name)
  return it
}

const customer = ({ backend }: Phone, name: string) => backend.tables.find('pub_client', 'client_name', name)

const month = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`
const person = ['pub_client', newcomer, { client_level: 'B级' }] as const
/** Each form with the services that add and read its record, its table, what is filled in and what is changed. */
const forms = [
  ['views_wf2/qelkhzl', 'record/add', 'record/single', ...person],
  ['views/person', 'WebAPI/api/khzl/addMainInfo', 'WebAPI/api/khzl/getdetail', ...person],
  [
    'views/qelkhxs',
    'function/procedure',
    'record/single',
    'oa_client_sell',
    { cp_jc: '所有', period_name: '所有' },
    { period_name: month },
  ],
] as const

test.each(forms)(
  '%s finds a first save whose response was lost, and adds what was changed since',
  async (folder, adds, reads, table, input, change) => {
    const it = await phone()
    const rows = () => it.backend.tables.rows(table)
    const before = rows().length
    await openNew(it, `${folder}/Apply`)
    await fill(input)
    it.setResponse(reads, 'lose')
    // The record is stored but its answer is lost, and the reads are lost too, so the page cannot
    // find out at once that the save succeeded.
    it.setResponse(adds, 'loseAnswer')
    await press('saveinfobtn')
    expect(rows()).toHaveLength(before + 1)
    expect(screenText()).not.toContain('保存成功')
    it.setResponse(reads, 'answer')
    it.setResponse(adds, 'answer')
    await fill(change)
    await save()
    // toMatchObject also compares the length of an array. A second added row would fail here, as
    // would a first row without the later change.
    expect(rows().slice(before)).toMatchObject([change])
  },
)

test.each(forms)(
  '%s does not take an older record with equal values for the one whose save was lost',
  async (folder, adds, _, table, input) => {
    const it = await phone()
    const rows = () => it.backend.tables.rows(table)
    const before = rows().length
    await openNew(it, `${folder}/Apply`)
    await saveNew(input)
    await press('addKHbtn')
    await fill(input)
    // The first attempt loses every request, the second only the add. In the second the page can
    // read again and could find the older record with equal values, which it must not adopt.
    for (const lost of ['*', adds]) {
      it.setResponse(lost, 'lose')
      await press('saveinfobtn')
      expect(screenText()).not.toContain('保存成功')
      it.setResponse('*', 'answer')
    }
    it.setResponse(adds, 'answer')
    await save()
    // One row comes from saveNew and one from the last save; the two lost attempts add none.
    expect(rows()).toHaveLength(before + 2)
  },
)

test('a save that never arrived is not mistaken for the profile of a namesake', async () => {
  const it = await phone()
  const customers = () => it.backend.tables.rows('pub_client')
  // The copy keeps the rows as they were. Without it, a save that overwrote the namesake would
  // change the expectation too and go unnoticed.
  const before = structuredClone(customers())
  await openNew(it, 'views_wf2/qelkhzl/Apply')
  await fill({ ...newcomer, client_name: '林志远' })
  it.setResponse('record/add', 'lose')
  await press('saveinfobtn')
  it.setResponse('record/add', 'answer')
  await save()
  expect(customers()).toMatchObject([...before, { client_name: '林志远', unit_name: newcomer.unit_name }])
})

test.each(['qelkhzl', 'qelvipkhzl', 'person'])(
  '%s shows a picked customer with their rows, and a new one without',
  async (folder) => {
    await onFileOf('林志远', `views/${folder}/Apply`)
    expect(valueShown('mobile')).toBe('13800000918')
    await openTab('家庭成员')
    expect(screenText()).toContain('许文静')
    await openTab('工作经历')
    expect(screenText()).toContain('主管药品采购')
    // Starting a new customer must also detach the row lists from the former one, so the tab asks
    // for the basic information to be saved first.
    await press('addKHbtn')
    expect(valueShown('mobile')).toBe('')
    await openTab('家庭成员')
    expect(screenText()).toContain('请您先保存基本信息，然后再进行其他操作')
  },
)

test('a customer without a VIP record leaves a new one, and nothing of the former on the page', async () => {
  const it = await onFileOf('林志远', 'views/qelvipkhzl/Apply')
  // This customer has no VIP record, so the page has to drop the first customer's values and key.
  // Otherwise the save below would overwrite 林志远 instead of adding a second row.
  await pick('khmc', '何美玲')
  await reply('pub_client_vip')
  expect(valueShown('client_name')).toBe('')
  await fill(newcomer)
  await save()
  expect(it.backend.tables.rows('pub_client_vip')).toMatchObject([{ client_name: '林志远' }, newcomer])
})

test('a concurrent change of a profile is reported, and both changes are kept', async () => {
  const it = await onFileOf('林志远')
  // Changes the record behind the open page, which still holds the old number. Saving must not
  // write that old number back.
  Object.assign(customer(it, '林志远')!, { mobile: '13900000001' })
  await fill({ xqah: '围棋' })
  await press('saveinfobtn')
  await reply('移动电话', '继续保存')
  expect(customer(it, '林志远')).toMatchObject({ mobile: '13900000001', xqah: '围棋' })
})

test('a birth date that was stored in another format is shown unchanged, and saved once it is picked', async () => {
  const it = await phone()
  // 1972-9-18 lacks the leading zero of the month, so the check refuses it and no write is sent
  // until the date is picked as 1972-09-18.
  Object.assign(customer(it, '林志远')!, { borth_date: '1972-9-18' })
  await openNew(it, 'views/qelkhzl/Apply')
  await pick('khmc', '林志远')
  await expectWrites(it, [], () => press('saveinfobtn'))
  await reply('出生年月格式应为XXXX-XX-XX!')
  expect(screenText()).toContain('1972-9-18')
  // A phone's date dialog fires no event when its current day is picked again.
  expect(valueShown('borth_date')).toBe('')
  await saveNew({ borth_date: '1972-09-18' })
  expect(customer(it, '林志远')).toMatchObject({ borth_date: '1972-09-18' })
})

test("a profile's photo can be deleted, also one that was uploaded from a desktop", async () => {
  const it = await onFileOf('林志远', 'views/person/Apply')
  await openTab('照片')
  await photo('imageuploader')
  const photos = () => it.backend.files.of(String(customer(it, '林志远')?.client_id), '客户资料')
  photos()[0]!.file_clienttype = 1
  // Picking the customer again makes the page load the file with its changed type, since the line
  // above altered only the backend.
  await pick('khmc', '林志远')
  await openTab('照片')
  visibleElements('.qel-icon-trash')[0]!.click()
  await reply('确定删除', '是')
  expect(photos()).toEqual([])
})

/**
 * Returns a function, because expectWrites has to start the presses itself to observe the requests
 * they cause.
 */
const deletes = (button: string) => async () => {
  await press('delKHbtn')
  await reply('您确定是否要删除当前客户信息，如果确认，数据将清除并不可恢复，请确认！', button)
}

test('a customer is deleted after confirmation, and only once their rows are deleted', async () => {
  const it = await onFileOf('林志远')
  // BuzPKID is read when place is called, so the expectations have to be built while the customer
  // still exists.
  const place = (TableName: string) => ({
    TableName,
    PKFieldName: 'client_id',
    BuzPKID: customer(it, '林志远')?.client_id,
  })
  const rows = sentTo('record/batchdelete', {
    BuzData: [place('pub_client_family'), place('pub_client_work')],
  })
  await expectWrites(it, [], deletes('取消'))
  it.setResponse('record/batchdelete', 'refuse')
  await expectWrites(it, rows, deletes('确认'))
  await reply('服务器拒绝')
  it.setResponse('record/batchdelete', 'answer')
  // After the refusal only the rows request had gone out. The retry sends it again, and the
  // customer's own deletion follows once it is accepted.
  await expectWrites(it, [rows, sentTo('record/delete', place('pub_client'))], deletes('确认'))
  expect(valueShown('client_name')).toBe('')
})

test('the legacy form deletes a row and a profile through its controller', async () => {
  const it = await onFileOf('林志远', 'views/person/Apply')
  await openTab('工作经历')
  await press('删除')
  expect(it.backend.tables.rows('pub_client_work')).toEqual([])
  await press('delKHbtn')
  await reply('删除确认', '确认')
  expect(it.backend.tables.find('pub_client', 'mobile', '13800000918')).toBeUndefined()
  expect(valueShown('client_name')).toBe('')
})
