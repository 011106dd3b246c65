/*
 * Drives the purchase scanning pages through a simulated phone and checks both what the user sees
 * and what the backend tables hold. A test usually saves a purchase first, because codes are
 * stored under its key, then hands codes straight to the page's scan callback and compares rows,
 * dialogs and the count of codes still waiting. Lost and failed responses are produced either by
 * the harness's response modes or by wrapping the global fetch. The shared cases run on two pages
 * that write to different services, and the later tests cover location, posts, photos and
 * deletion.
 */
import { describe, expect, test } from 'vitest'
import {
  called,
  editRow,
  expectWrites,
  fill,
  here,
  member,
  newest,
  openNew,
  openTab,
  photo,
  pick,
  press,
  settled,
  reply,
  save,
  screenText,
  updated,
  valueShown,
} from '../../../tests/forms'
import { phone, type Phone } from '../../../tests/harness'
import { call, stack } from '../../pages/pages'
import { shown } from '../../platform/dialogs'

/**
 * The tests fill in these values and later look for them again, so the unit name doubles as the
 * search key for finding the purchase. The quantity has to be above zero for the scanner to open;
 * the scanner test overrides it with 0 to get the refusal.
 */
const bought = {
  unit_name: '滨江区人民医院',
  jh_trade: '华康',
  jh_rq: '2026-12-20',
  cp_jc: '银黄颗粒',
  jh_num: '40',
}

async function savedPurchase(path: string) {
  const it = await phone()
  await openNew(it, path)
  await fill(bought)
  await save()
  return it
}

/**
 * Plays the part of the scanner page by calling the callback of the topmost page with a JSON list
 * of text objects. The purchase page must therefore be on top of the stack when this is called.
 */
async function scanned(...codes: string[]) {
  call(stack.at(-1), 'smFinishCallBack', JSON.stringify(codes.map((text) => ({ text }))))
  await settled()
}

/**
 * Codes of the newest purchase in table order, duplicates included, so comparing the list proves
 * the order of arrival and that nothing was stored twice. At least one purchase must exist.
 */
function storedCodes({ backend: { tables } }: Phone) {
  const { oa_zdsm_id } = tables.rows('oa_zdsm').at(-1)!
  return tables.rows('oa_zdsm_dtl').flatMap((row) => (row.oa_zdsm_id === oa_zdsm_id ? [row.ecode] : []))
}

/** The network breaks down after the server has stored this code. Returns a function that restores it. */
function breakAfter(it: Phone, code: string) {
  const { fetch } = globalThis
  let isDown = false
  globalThis.fetch = (input, init) => {
    // The quotes are part of the match, so the code must be a complete JSON string in the body and
    // not a piece of a longer one.
    const isIt = String(init?.body).includes(`"${code}"`)
    it.setResponse('*', isDown ? 'lose' : isIt ? 'loseAnswer' : 'answer')
    // Set only after the mode for this request has been chosen. The request with the code still
    // reaches the server and loses just its answer, while the ones after it are lost entirely.
    isDown ||= isIt
    return fetch(input, init)
  }
  return () => {
    globalThis.fetch = fetch
    it.setResponse('*', 'answer')
  }
}

/** Intercepts the requests that carry this code; `send` passes one on to the server. */
function divert(code: string, handler: (send: () => Promise<Response>) => Promise<Response>) {
  // The earlier fetch is kept so that send reaches it and not this wrapper again. A handler that
  // doesn't call send keeps the request from the server altogether.
  const { fetch } = globalThis
  globalThis.fetch = (input, init) =>
    String(init?.body).includes(`"${code}"`) ? handler(() => fetch(input, init)) : fetch(input, init)
}

/**
 * Also called while the table of cases below is being built, before a test has stored a row, so
 * the result has to be resolved later, when the writes are compared.
 */
const row = (ecode: string, column = 'oa_zdsm_dtl_id') => newest('oa_zdsm_dtl', column, { ecode })
const counted = { kc_num: '约7盒', memo: '破损一盒' }
const blank = { goodsname: '', lotno: '', num: '', kc_num: '', memo: '' }

// Both pages must behave alike towards the user; the cases differ only in the writes they expect.
describe.each([
  {
    path: 'views/qelzdsm/Apply',
    // The detail row's key is an argument of the procedure, so the page must obtain a key before
    // it can send the code.
    adds: (ecode: string) =>
      called('pro_oa_zdsm_add1', {
        in_oa_zdsm_dtl_id: ['integer', row(ecode)],
        in_oa_zdsm_id: ['integer', newest('oa_zdsm')],
        in_ecode: ['varchar', ecode],
      }),
    changes: updated('oa_zdsm_dtl', counted, row('C2')),
  },
  {
    path: 'views_wf2/zdsm/Apply',
    // Here the key is sent as 0 and the row's other columns are sent empty; the real key comes
    // back with the answer.
    adds: (ecode: string) =>
      member('zdsm/addSubInfo', { oa_zdsm_dtl_id: 0, oa_zdsm_id: newest('oa_zdsm'), ecode, ...blank }),
    changes: member('zdsm/updateSubInfo', {
      oa_zdsm_dtl_id: row('C2'),
      oa_zdsm_id: newest('oa_zdsm'),
      ecode: 'C2',
      goodsname: row('C2', 'goodsname'),
      lotno: row('C2', 'lotno'),
      num: 10,
      ...counted,
    }),
  },
])('$path', ({ path, adds, changes }) => {
  test('codes are stored in their order, and are there when the purchase is found again', async () => {
    const it = await savedPurchase(path)
    // Four texts come from the scanner but three writes are expected: the empty one is skipped
    // without a dialog.
    await expectWrites(it, ['C2', 'A3', 'B4'].map(adds), () => scanned('C2', '', 'A3', 'B4'))
    expect([screenText(), shown.dialogs]).toEqual([expect.stringMatching(/C2.*A3.*B4/), []])
    await expectWrites(it, changes, () => editRow('扫码明细', 'C2', counted))
    await photo()
    expect(it.backend.tables.rows('oa_zdsm_tj_v').at(-1)).toMatchObject({ unit_name: bought.unit_name })

    // Starting an empty purchase clears the form, so the values seen after the search come from
    // the server and are not left over from the entry.
    await press('addKHbtn')
    expect([valueShown('jh_trade'), screenText()]).toEqual(['', expect.stringContaining('保存后即可扫码')])
    await pick('FindKHbtn', bought.unit_name)
    await expect.poll(() => valueShown('jh_trade')).toBe('华康')
    await expect.poll(screenText).toMatch(/附件 ?1.*扫码数/)
    await openTab('扫码明细')
    expect(screenText()).toMatch(/C2.*破损一盒.*A3.*B4/)
  })

  test('a refused code is reported, the others are still sent, and the single-box warning shows once', async () => {
    const it = await savedPurchase(path)
    await scanned('A3')
    // A3 is already stored and is refused between two new codes. Y1 must still arrive, which shows
    // that a refusal doesn't stop the batch.
    await scanned('X1', 'A3', 'Y1')
    await reply('此监管码已经扫过，不能重复录入 A3')
    await reply('单盒不要扫且不记入考核，只要求扫中包装及大包装!')
    // A further batch ends with no dialog open, which proves that the warning isn't repeated.
    await scanned('B4')
    expect([storedCodes(it), shown.dialogs]).toEqual([['A3', 'X1', 'Y1', 'B4'], []])
  })

  test('codes survive a lost response and closing the page, and none is sent twice', async () => {
    const it = await savedPurchase(path)
    const restore = breakAfter(it, 'B4')
    // A3 is stored and confirmed, B4 is stored but its answer is lost, and C5 doesn't arrive. The
    // page can vouch only for A3, so it counts two codes as waiting.
    await scanned('A3', 'B4', 'C5')
    restore()
    expect(screenText()).toContain('还有 2 个码没有上传')

    // Emptying the stack closes the pages, so the queue has to be kept somewhere that outlives
    // them.
    stack.splice(0)
    await openNew(it, path)
    await pick('FindKHbtn', bought.unit_name)
    // Loading the purchase shows B4 among its stored rows, which takes it off the queue and leaves
    // C5.
    expect(screenText()).toContain('还有 1 个码没有上传')
    await press('继续上传')
    expect([storedCodes(it), shown.dialogs]).toEqual([['A3', 'B4', 'C5'], []])
    await openTab('基本信息')
    expect(screenText()).not.toContain('没有上传')
  })

  test('an unconfirmed code is not sent again with the next batch', async () => {
    const it = await savedPurchase(path)
    const restore = breakAfter(it, 'A3')
    await scanned('A3', 'B4')
    restore()
    // A3 is on the server although its answer was lost, and B4 was lost on the way. Sending A3
    // again would show up as a duplicate row or as a refusal dialog.
    await scanned('C5')
    expect([storedCodes(it), shown.dialogs]).toEqual([['A3', 'B4', 'C5'], []])
  })

  test('a stored code whose response was lost is not reported as failed', async () => {
    const it = await savedPurchase(path)
    // The 502 is returned after the server has stored B4, so the page has to look at the stored
    // rows before it reports a failure.
    divert('B4', (send) => send().then(() => new Response('', { status: 502 })))
    await scanned('A3', 'B4')
    expect(shown.toast).not.toContain('网络')
    expect([storedCodes(it), shown.dialogs]).toEqual([['A3', 'B4'], []])
  })

  test('a code that fails on the server stays queued alone, with a warning before a new purchase', async () => {
    const it = await savedPurchase(path)
    // The request isn't passed on, so A3 really is missing on the server, while B4 behind it must
    // still go through.
    divert('A3', async () => new Response('', { status: 500 }))
    await scanned('A3', 'B4')
    expect(storedCodes(it)).toEqual(['B4'])
    await press('addKHbtn')
    await reply('还有 1 个码没有上传', '否')
    expect(valueShown('jh_trade')).toBe('华康')
  })

  test('the scanner opens only for a saved purchase', async () => {
    const it = await phone()
    await openNew(it, path)
    await fill({ ...bought, jh_num: '0' })
    await press('ZDSMbtn')
    await reply('请录入进货产品的数量！')
    expect(stack).toHaveLength(1)
    await fill({ jh_num: '40' })
    // The test doesn't save by itself, yet a row is expected below: opening the scanner saves the
    // purchase first.
    await press('ZDSMbtn')
    expect(stack.at(-1)?.path).toBe(path.replace('Apply', 'barcode1'))
    expect(it.backend.tables.rows('oa_zdsm').at(-1)).toMatchObject({ unit_name: bought.unit_name })
  })
})

test.each(['views/qelzdsm/Apply', 'views/zdsm/Apply'])(
  'an old purchase without a place is located only on request in %s',
  async (path) => {
    const it = await phone()
    // A reference to the backend's own row, not a copy, so the last expectation reads it as the
    // save has left it.
    const old = it.backend.tables.rows('oa_zdsm')[0]!
    await openNew(it, path)
    // Waits until the new form has its location. Otherwise a late answer could fill the field
    // after the old purchase is picked, and the check for an empty one would prove nothing.
    await expect.poll(() => valueShown('gps_address')).toBe(here.address)
    await pick('FindKHbtn', String(old.unit_name))
    await expect.poll(() => valueShown('jh_trade')).toBe(old.jh_trade)
    expect(valueShown('gps_address')).toBe('')
    await press('saveinfobtn')
    await reply('请先刷新GPS地址！')
    await press('refreshaddr')
    await save()
    expect(old).toMatchObject({ gps_address: here.address, gps_jd: here.longitude })
  },
)

test('a legacy purchase without a post is assigned to that of the user who saves it', async () => {
  const it = await phone()
  const { unit_name, ...stored } = it.backend.tables.rows('oa_zdsm')[0]!
  // Only the answer loses its post; stored keeps the real one. The signed-in user has that same
  // post, so it can serve as the expected value below.
  const executedModel = { ...stored, unit_name, dep_station_id: 0, dep_station_name: '' }
  it.setResponse('WebAPI/api/zdsm/getdetail', () => Response.json({ isSucceed: true, executedModel }))
  await openNew(it, 'views/zdsm/Apply')
  await pick('FindKHbtn', String(unit_name))
  await press('refreshaddr')
  await save()
  expect(it.bodies('WebAPI/api/zdsm/updateMainInfo')).toMatchObject([
    { dep_station_id: stored.dep_station_id, dep_station_name: '杭州销售代表' },
  ])
})

test('a code stays queued if no row key could be allocated, and the user sees why', async () => {
  const it = await savedPurchase('views/qelzdsm/Apply')
  // Row keys come from this service, so refusing it stops the code before the procedure that adds
  // it is called.
  it.setResponse('function/procedure', 'refuse')
  await scanned('A3')
  await reply('没有取得明细编号')
  expect(JSON.stringify(it.sent)).not.toContain('pro_oa_zdsm_add1')
  expect(screenText()).toContain('还有 1 个码没有上传')
})

test('a photo is not dropped by switching to another purchase, whether it has failed or fails later', async () => {
  const it = await savedPurchase('views/qelzdsm/Apply')
  it.setResponse('file/upload', 'lose')
  await openTab('附件')
  await press('imageuploader')
  await press('拍照')
  await reply('上传失败')
  await press('addKHbtn')
  await reply('还有照片没有上传成功', '否')

  // Keeps the second upload pending, so that the page moves on to an empty purchase first and the
  // failure arrives afterwards.
  const slow = Promise.withResolvers<Response>()
  it.setResponse('file/upload', () => slow.promise)
  await press('重试')
  await press('addKHbtn')
  expect(valueShown('jh_trade')).toBe('')
  slow.resolve(new Response('', { status: 502 }))
  it.setResponse('file/upload', 'answer')
  await reply('上传失败', '重试')
  await reply('上传成功')
  const { oa_zdsm_id } = it.backend.tables.rows('oa_zdsm').at(-1)!
  // The retry happens while the empty purchase is shown, but the photo must still carry the key of
  // the purchase it was taken for.
  expect(it.bodies('file/upload').at(-1)).toMatchObject({ form_id: String(oa_zdsm_id) })
})

test('the legacy page deletes a purchase after confirmation, and starts a new one', async () => {
  const it = await savedPurchase('views/zdsm/Apply')
  await press('delKHbtn')
  await reply('数据将清除并不可恢复', '确认')
  expect(it.backend.tables.find('oa_zdsm', 'unit_name', bought.unit_name)).toBeUndefined()
  await fill(bought)
  await save()
  // One insert comes from the setup and one from the save after the deletion, so the page has let
  // go of the deleted key and doesn't try to update it.
  expect(it.bodies('WebAPI/api/zdsm/addMainInfo')).toHaveLength(2)
})
