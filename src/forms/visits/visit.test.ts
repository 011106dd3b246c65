/*
 * Drives the visit forms through their visible controls on a simulated phone, then checks dialogs,
 * sent requests and the rows in its backend. `opened`, `saved` and `reopen` bring a form into a
 * starting state. `setResponse` changes how an endpoint behaves until it is called again, so tests
 * that go on after a failure set it back to `answer`. The dialogs in `shown`, the pages in `stack`
 * and the position in `sensors` are module-level state that the tests read or replace directly.
 */
import { describe, expect, test } from 'vitest'
import {
  editRow,
  fill,
  here,
  openAsHandler,
  openNew,
  photo,
  press,
  settled,
  reply,
  save,
  saveNew,
  screenText,
  visibleElements,
  sensors,
  submitRow,
  valueShown,
  type Values,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { goBack } from '../../pages/back'
import { stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

const texts = { visit_result: '已达成', client_idea: '价格偏高', market_memo: '竞品在做买赠' }
/** A purchase of this shop has been scanned. */
const shop = '百姓缘大药房文三路店'
/**
 * Enough for a first save with the default account, which needs no client at this shop.
 */
const atShop = { zdmc: shop, ...texts }

/**
 * Creates the phone itself, so a test whose responses must be set before the form opens calls
 * `phone` and `openNew` directly instead.
 */
async function opened(folder = 'qelkhbfjl', account?: string) {
  const it = await phone({ account })
  await openNew(it, `views/${folder}/Apply`)
  return it
}

async function saved(folder?: string) {
  const it = await opened(folder)
  await saveNew(atShop)
  return it
}

/**
 * The request log is emptied first, so that later checks on `bodies` see only what the reopened
 * form sends.
 */
async function reopen(it: Phone, folder = 'qelkhbfjl') {
  it.sent.length = 0
  await openAsHandler(it, `views/${folder}/Apply`)
  await settled()
}

async function addRow(button: string, values: Values) {
  await press(button)
  await fill(values)
  await submitRow()
}

/** Taps one of several controls of a class. */
async function tap(css: string, at = 0) {
  // `at` counts visible matches from 0; with too few of them the click throws and the test fails.
  visibleElements(css)[at]!.click()
  await settled()
}

/**
 * The labels offered by the front dialog, or an empty list if there is none or it is not a choice.
 */
const sources = () =>
  shown.dialogs[0]?.kind === 'choice' ? shown.dialogs[0].rows.map(({ text }) => text) : []
/**
 * The types of the stored row photos only. A photo of the visit itself has a type without `khbf`,
 * such as 客户拜访, and is left out.
 */
const kinds = (it: Phone) =>
  it.backend.files.list().flatMap(({ form_type }) => (/khbf/.test(form_type) ? form_type : []))
/**
 * These are the backend's own rows, not copies: a change made to one here is what the form loads
 * next.
 */
const visits = (it: Phone) => it.backend.tables.rows('oa_client_visit')

describe('departments', () => {
  // Each case gives the department's code, the names of the boxes that accept typing, and whether
  // a client is required. The two are independent: code 1 allows no typing but requires a client,
  // code 2 is the reverse.
  test.each([
    [0, [], false],
    [1, [], true],
    [2, ['unit_name', 'client_name'], false],
    [3, ['unit_name'], false],
    [4, ['client_name'], true],
    [5, ['unit_name', 'client_name'], true],
  ])('code %i allows typing %j; client required: %s', async (out_is, typed, asksForClient) => {
    const it = await phone()
    it.setResponse('function/single', () => Response.json({ isSucceed: true, executedModel: { out_is } }))
    await openNew(it, 'views/qelkhbfjl/Apply')
    // Both boxes can be visible while read-only, so `:read-write` picks those that can be typed
    // in.
    const boxes = visibleElements(':is(#bfdx, #bfdx1):read-write')
    expect(boxes.map((box) => box.getAttribute('name'))).toEqual(typed)
    expect(screenText()).toContain(out_is === 1 ? '目标达成情况' : '拜访成果：')
    // Nothing has been filled in, so the first complaint tells whether the client is required; if
    // not, the check gets as far as the visit result.
    await press('saveinfobtn')
    await reply(asksForClient ? '请选择拜访客户姓名！' : '请填写拜访成果！')
  })

  test('a client is chosen after the terminal, and a typed client has no key', async () => {
    const it = await phone()
    it.setResponse('function/single', () => Response.json({ isSucceed: true, executedModel: { out_is: 4 } }))
    await openNew(it, 'views/qelkhbfjl/Apply')
    await press('khmc')
    await reply('请选择终端名称！')
    // The order of the keys matters: a client can only be chosen once there is a terminal, and the
    // name typed last replaces the chosen one, which resets the key to 0.
    await saveNew({ zdmc: '杭州市第一人民医院', khmc: '何美玲', bfdx1: '新来的药师', ...texts })
    expect(visits(it).at(-1)).toMatchObject({ client_name: '新来的药师', client_id: 0 })
  })

  test('a picked name has its key unless it differs, and a picked client stays with its terminal', async () => {
    const it = await phone()
    it.setResponse('function/single', () => Response.json({ isSucceed: true, executedModel: { out_is: 2 } }))
    await openNew(it, 'views/qelkhbfjl/Apply')
    const hospital = '杭州市第一人民医院'
    await saveNew({ zdmc: hospital, khmc: '何美玲', ...texts })
    const { unit_id, unit_lx, client_id } = visits(it).at(-1)!
    const picked = { unit_id, unit_lx, client_id, client_name: '何美玲' }
    // Each step fills its inputs one after the other, saves once and compares part of the row; it
    // builds on the state left by the step before. Typing 何美玲a and then 何美玲 brings the key back.
    // Changing the hospital's name clears both keys and the client, and restoring it restores
    // them. At the shop, the same client name gets key 0, because the picked client belongs to the
    // hospital.
    const steps: [Values[], object][] = [
      [[{ zdmc: hospital }], picked],
      [[{ bfdx1: '何美玲a' }, { bfdx1: '何美玲' }], picked],
      [[{ bfdx: `${hospital}a` }], { unit_id: 0, unit_lx: '', client_id: 0, client_name: '' }],
      [[{ bfdx: hospital }], picked],
      [[{ zdmc: shop }], { unit_name: shop, client_id: 0, client_name: '' }],
      [[{ bfdx1: '何美玲' }], { client_id: 0, client_name: '何美玲' }],
    ]
    for (const [input, stored] of steps) {
      for (const values of input) await fill(values)
      await save()
      expect(visits(it).at(-1)).toMatchObject(stored)
    }
  })

  test.each([
    ['请选择拜访客户姓名！', 'A013', { zdmc: '鼓楼区中医院' }],
    ['请选择终端名称！', 'A001', {}],
  ])('a save asks again for a code that got lost, and then says: %s', async (message, account, place) => {
    const it = await phone({ account })
    // Without the code the form cannot tell which fields are required, so the first save ends in a
    // toast and the second, once answered, in the message of the account's department.
    it.setResponse('function/single', 'lose')
    await openNew(it, 'views/qelkhbfjl/Apply')
    await fill({ ...place, ...texts })
    await press('saveinfobtn')
    expect(shown).toMatchObject({ dialogs: [], toast: '网络不给力，请稍后重试' })
    it.setResponse('function/single', 'answer')
    await press('saveinfobtn')
    await reply(message)
    // Covers both attempts: neither the lost code nor the missing field let a visit start.
    expect(it.bodies('flow/start')).toEqual([])
  })

  test('a failed address lookup is reported, and address and coordinates are always of one place', async () => {
    const it = await phone()
    // Moves the phone along one latitude, decides whether the address lookup succeeds, and locates
    // again.
    const locate = async (longitude: number, lookup: 'answer' | 'lose') => {
      sensors.position = async () => ({ ...here, longitude })
      it.setResponse('/office/address', lookup)
      await press('refreshaddr')
    }
    it.setResponse('/office/address', 'lose')
    await openNew(it, 'views/qelkhbfjl/Apply')
    await expect.poll(screenText).toContain('还没有地址')
    await locate(121, 'lose')
    await saveNew(atShop)
    // The coordinates are stored even without an address, which is then saved as 空.
    expect(visits(it).at(-1)).toMatchObject({ gps_address: '空', gps_jd: 121 })

    await locate(here.longitude, 'answer')
    expect(screenText()).not.toContain('还没有地址')
    await save()
    expect(visits(it).at(-1)).toMatchObject({ gps_address: here.address, gps_jd: here.longitude })
    await locate(123, 'lose')
    expect(shown.toast).toBe('没有取得地址，请重新定位')
    await save()
    // The address found at the previous place must not be stored with longitude 123, so it gives
    // way to 空 again.
    expect(visits(it).at(-1)).toMatchObject({ gps_address: '空', gps_jd: 123 })
  })

  test('a position that is found after the save is unsaved, as it is when a visit without one is opened', async () => {
    // Holds the position back until the test resolves it, which puts its arrival after the save.
    const found = Promise.withResolvers<typeof here>()
    sensors.position = () => found.promise
    const it = await saved()
    found.resolve(here)
    await expect.poll(() => valueShown('gps_address')).toBe(here.address)
    // Not awaited, because `goBack` waits for the answer to the dialog that the next line gives;
    // awaiting it here would hang.
    void goBack()
    await reply('还有内容没有保存', '继续填写')
    await save()
    expect(visits(it).at(-1)).toMatchObject({ gps_address: here.address })

    // Removes the position from the stored row, so the reopened form has to locate again and the
    // result counts as a change.
    Object.assign(visits(it).at(-1)!, { gps_address: null, gps_jd: null, gps_wd: null })
    await reopen(it)
    await expect.poll(() => valueShown('gps_address')).toBe(here.address)
    void goBack()
    await reply('还有内容没有保存', '继续填写')
  })

  test('a goal-based visit ends without a photo or a scan reminder', async () => {
    const it = await opened('qelkhbfjl', 'A013')
    await saveNew({ zdmc: '鼓楼区中医院', khmc: '药剂科主任', ...texts })
    await press('nextbtn')
    expect(shown.dialogs).toMatchObject([{ message: '办理成功！' }])
    // Searches the whole request log, since the scans must not be asked for at any point of this
    // visit.
    expect(JSON.stringify(it.sent)).not.toContain('oa_zdsm_tj_v')
  })
})

describe('ending a visit', () => {
  test('needs the department code and a photo, and saves changes silently', async () => {
    const it = await saved()
    // Left unsaved on purpose: ending the visit has to store these values, including the emptied
    // one, as the row shows at the end.
    await fill({ market_memo: '', client_idea: '要求退换' })
    // A refused code gives a dialog and a lost one only a toast, and both keep the visit open.
    // Only with an answer does the check reach the missing photo.
    it.setResponse('function/single', 'refuse')
    await press('nextbtn')
    await reply('结束失败请联系系统管理员！')
    it.setResponse('function/single', 'lose')
    await press('nextbtn')
    expect(shown).toMatchObject({ dialogs: [], toast: '网络不给力，请稍后重试' })
    it.setResponse('function/single', 'answer')
    await press('nextbtn')
    await reply('请上传拍照图片！！')
    await photo('takephoto')
    expect(screenText()).toContain('拍照(1)')
    expect(it.bodies('file/upload')).toMatchObject([
      { form_type: '客户拜访', is_watermark: 'true', watermark_address: here.address },
    ])
    await press('nextbtn')
    expect(shown.dialogs).toMatchObject([{ message: '办理成功！' }])
    expect(visits(it).at(-1)).toMatchObject({ market_memo: '', client_idea: '要求退换' })
    // The last list request asks for scans of the visit's own department and shop, so both values
    // must come from the stored visit.
    expect(it.bodies('record/list').at(-1)).toEqual({
      TableName: 'oa_zdsm_tj_v',
      SQLQueryFields: [
        {
          FieldName: 'dep_station_id',
          OP: '=',
          Value: visits(it).at(-1)!.dep_station_id,
          FieldType: 'integer',
        },
        { FieldName: 'unit_name', OP: '=', Value: shop, FieldType: 'text' },
      ],
    })
  })

  test.each(['qelkhbfjl', 'qelkhbfjl2'])(
    'of %s happens once though its response was lost',
    async (folder) => {
      const it = await saved(folder)
      await photo('imageuploader')
      // The backend carries out the request but the form gets no response. The form must find out
      // that the visit has ended rather than send the request again, hence the count of 1.
      it.setResponse('flow/process', 'loseAnswer')
      await press('nextbtn')
      await reply('办理成功！')
      expect(stack).toEqual([])
      expect(it.bodies('flow/process')).toHaveLength(1)
    },
  )

  test('reports success though the scans could not be loaded', async () => {
    const it = await saved()
    await photo('imageuploader')
    // The scans are looked up only for a reminder, so a refusal here must not hide that the visit
    // has ended.
    it.setResponse('record/list', 'refuse')
    await press('nextbtn')
    expect(shown.dialogs).toMatchObject([{ message: '办理成功！' }])
  })
})

test('a visit that is stored without its date shows that of its request, and can be saved again', async () => {
  const it = await saved()
  // The row itself, so the checks in `saveTwice` see each later save.
  const stored = visits(it).at(-1)!
  // Builds the response anew for each request, so it carries the latest saved values but never a
  // date.
  it.setResponse('record/single', () =>
    Response.json({ isSucceed: true, executedModel: { ...stored, visit_time: null } }),
  )
  // The second save shows that the first one left the form in a state that can be saved again.
  async function saveTwice(...ideas: string[]) {
    for (const client_idea of ideas) {
      await fill({ client_idea })
      await save()
      expect(stored).toMatchObject({ client_idea })
      expect(valueShown('visit_time')).toBe(today())
    }
  }
  await saveTwice('要求退换', '无')
  await reopen(it)
  await saveTwice('再议', '已解决')
})

test('a stock row is validated in order, and a price of 0 counts as empty', async () => {
  await saved()
  await press('addjxc')
  // Each round submits first, expects the complaint about the first field still missing, and then
  // fills that field for the next round. The price 0 from the first round is therefore rejected in
  // the second, whereas a 0 is accepted for the four quantities.
  for (const [message, values] of [
    ['请选择产品规格！', { cp_jc: '银黄颗粒', xs_dj: '0' }],
    ['请选择零售单价不能为空！', { xs_dj: '18' }],
    ['请选择动销量不能为空！', { dx_num: '0' }],
    ['请选择库存不能为空！', { kc_num: '0' }],
    ['请选择进货数量不能为空！', { jh_num: '0' }],
    ['请选择上期库存不能为空！', { pre_kc: '0' }],
  ] as const) {
    await submitRow()
    await reply(message)
    await fill(values)
  }
  await submitRow()
  expect(screenText()).toContain('银黄颗粒 规格 4g*12袋 单位 盒 零售单价 18')
})

test('a visited person keeps name, sex and phone when edited', async () => {
  const it = await saved('qelkhbfjl1')
  await addRow('addkh', { name: '何美玲', sex: '女', phonenum: '13900001111' })
  await press('编辑')
  // Each field is emptied alone and then set to 9, so the next round can fail only on its own
  // field.
  for (const [name, message] of [
    ['name', '姓名不能为空！'],
    ['sex', '性别不能为空！'],
    ['phonenum', '手机号码不能为空！'],
  ] as const) {
    await fill({ [name]: '' })
    await submitRow()
    await reply(message)
    await fill({ [name]: '9' })
  }
  expect(it.bodies('record/update')).toEqual([])
  await submitRow()
  expect(it.bodies('record/update')).toHaveLength(1)
})

test('of products with one name, the list marks the one that was chosen', async () => {
  const it = await saved()
  // With equal names, only something other than the name can tell the products apart.
  for (const product of it.backend.tables.rows('xs_cp')) product.cp_jc = '银黄颗粒'
  await press('addjxc')
  await press('cp_jc')
  // Chooses the second match, so a list that marked the first product of that name would give 0
  // instead of 1.
  visibleElements('[role=dialog] button')
    .filter(({ innerText }) => innerText.includes('银黄颗粒'))[1]!
    .click()
  await press('cp_jc')
  expect(shown.dialogs).toMatchObject([{ current: 1 }])
})

describe('photos of rows', () => {
  test('are listed with one request, open large, and go with their row', async () => {
    const it = await saved()
    for (const [at, gx_memo] of ['店员首推', '橱窗陈列'].entries()) {
      await addRow('addgx', { gx_memo })
      await tap('.btndownload', at)
      await press('拍照')
      await reply('上传成功')
    }
    // A row's photos are tied to it by its key in the file type: a row with key 7 has the type
    // 7khbf贡献.
    const form_types = it.backend.tables
      .rows('oa_client_visit_gx')
      .map((row) => `${row.oa_client_visit_gx_id}khbf贡献`)
    expect(kinds(it)).toEqual(form_types)

    await reopen(it)
    await expect
      .poll(() => visibleElements('article').map((card) => visibleElements('img', card).length))
      .toEqual([1, 1])
    // Both types go into a single request; one request for each row would make this list longer.
    expect(it.bodies('file/listkinds')).toEqual([
      { form_id: visits(it).at(-1)!.oa_client_visit_id, form_types },
    ])
    await tap('.tile:has(img)', 1)
    await expect.poll(() => visibleElements('.van-image-preview img')).toHaveLength(1)
    // Going back closes the enlarged photo only, so the form is still the one open page.
    await goBack()
    await expect.poll(() => visibleElements('.van-image-preview')).toEqual([])
    expect(stack).toHaveLength(1)

    // Deletes the first row, whose photo must go too while the second row keeps its own.
    await tap('.delbtn')
    await reply('确定删除', '是')
    await expect.poll(() => kinds(it)).toEqual(form_types.slice(1))
    expect(visibleElements('article img')).toHaveLength(1)
  })

  test('that failed to upload survive an edit of their row, and are sent before the visit ends', async () => {
    const it = await saved()
    // The visit's own photo is in place, so only the row's photo can hold up the end.
    await photo('imageuploader')
    await addRow('addgg', { zd_memo: '门口灯箱' })
    it.setResponse('file/upload', 'lose')
    await tap('.btndownload')
    expect(sources()).toEqual(['拍照'])
    await press('拍照')
    await reply('上传失败')
    await editRow('基本信息', '门口灯箱', { zd_memo: '门口灯箱两个' })
    expect(screenText()).toContain('照片还没有上传')
    await press('nextbtn')
    await reply('上传失败')
    // The pending photo is tried first, and its failure stops the visit from being ended.
    expect(it.bodies('flow/process')).toEqual([])

    it.setResponse('file/upload', 'answer')
    await press('nextbtn')
    await reply('上传成功')
    await reply('办理成功！')
    expect(kinds(it)).toEqual([expect.stringMatching(/^\d+khbf广告$/)])
  })
})

describe('the visit with limits', () => {
  const tooSoon = '请距上次拜访打卡15分钟后再尝试保存！'

  test('can start 15 minutes after the last, and be saved again at any time', async () => {
    const it = await saved('qelkhbfjl2')
    // Drops the requests of the first save, so the checks below cover only the second save and the
    // next visit.
    it.sent.length = 0
    await save()
    const asked = it.bodies('function/list').map((body) => (body as { FuncName: string }).FuncName)
    expect(asked, 'what the server filled in is no reason to check again').toEqual(['getoayqbfbacheckinfo'])
    await press('imageuploader')
    expect(sources()).toEqual(['拍照'])
    await goBack()
    // Empties the stack directly, which skips the `beforeBack` hooks and with them a question
    // about unsaved input.
    stack.splice(0)
    await openNew(it, 'views/qelkhbfjl2/Apply')
    await fill(atShop)
    await press('saveinfobtn')
    await reply(tooSoon)
    expect(it.bodies('flow/start')).toEqual([])
  })

  test('lets a user with a filing start at once and use the gallery', async () => {
    // This account has a filing for this shop, so its second visit follows at once without the
    // 15-minute message.
    const it = await opened('qelkhbfjl2', 'A004')
    await saveNew({ ...atShop, zdmc: '甬江药店' })
    stack.splice(0)
    await openNew(it, 'views/qelkhbfjl2/Apply')
    await saveNew({ ...atShop, zdmc: '甬江药店' })
    await press('imageuploader')
    expect(sources()).toEqual(['拍照', '从相册选择'])
  })

  test('does not block itself when the response to its start was lost', async () => {
    const it = await opened('qelkhbfjl2')
    const before = visits(it).length
    await fill(atShop)
    // Every endpoint loses its responses except the one set on the next line, so the check before
    // the start passes and the visit is created without the form knowing.
    it.setResponse('*', 'loseAnswer')
    it.setResponse('function/list', 'answer')
    await press('saveinfobtn')
    it.setResponse('*', 'answer')
    await save()
    // The second save must take up the visit already created: a new start would add a second row
    // or be refused as too soon after the first.
    expect(visits(it)).toHaveLength(before + 1)
  })

  test('is not saved while the filing cannot be loaded', async () => {
    const it = await opened('qelkhbfjl2')
    await fill(atShop)
    it.setResponse('function/list', 'refuse')
    await press('saveinfobtn')
    await reply('服务器拒绝')
    expect(it.bodies('flow/start')).toEqual([])
  })

  test('takes photos only on its own day, and shows no older displays', async () => {
    const it = await saved('qelkhbfjl2')
    await press('showallsheet')
    await addRow('addgg', { zd_memo: '门口灯箱' })
    await reopen(it, 'qelkhbfjl2')
    expect(visibleElements('#imageuploader, #takephoto')).toHaveLength(2)

    // Moves the request to a past day, after which the reopened form offers no photo buttons.
    it.backend.flows.views.instances.at(-1)!.creationtime = '2020-03-05 23:59:00'
    await reopen(it, 'qelkhbfjl2')
    expect(visibleElements('#imageuploader, #takephoto')).toEqual([])
    expect(valueShown('tooLate')).toBe('只能在拜访当天上传')
    await press('showallsheet')
    // The row is stored though its response is lost, and still has to appear. The display added
    // before the reopening must not.
    it.setResponse('record/add', 'loseAnswer')
    await addRow('addgg', { zd_memo: '柜台海报' })
    expect(visibleElements('#sheet7 h3').map(({ innerText }) => innerText)).toEqual(['柜台海报'])
  })
})
