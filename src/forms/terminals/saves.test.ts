/*
 * Lists, for the terminal forms, what is typed and which request must reach the server.
 * `testSaves` takes these entries by page path; an entry gives the first save, some also a second
 * save, and steps for the rows. Builders cover the forms that differ in little: `request` for the
 * second-generation lists and `coreRequest` for the legacy pair. Ids are looked up in the stored
 * data instead of being written out, so the entries follow that data.
 */
import { expect } from 'vitest'
import {
  added,
  asText,
  legacyModel,
  here,
  member,
  mine,
  newest,
  picked,
  started,
  stored,
  testSaves,
  updated,
  type Entry,
} from '../../../tests/forms'

const shop = '百姓缘大药房武林店'
const shopId = stored('xs_unit', 'unit_id', { unit_name: shop })
/**
 * Turned into text because the forms send the picked product's id as a string.
 */
const productId = asText(stored('xs_cp', 'cp_id', { cp_jc: '银黄颗粒' }))
const typed = {
  terminal_address: '武林路88号',
  trade_name: '浙江华康医药有限公司',
  change_memo: '年销量超过十万',
}

/**
 * `input` is both typed and expected; `kept` holds what the form must send without anyone typing
 * it, such as the terminal's id.
 */
function request(input: Record<string, string>, kept: object): Entry {
  // The edit below spreads this row again and then overrides `trade_name`, so it also proves that
  // the untouched fields survive an update.
  const row = {
    oa_hxzd_sq_id: newest('oa_hxzd_sq'),
    ...input,
    ...typed,
    ...kept,
    trade_id: 0,
    cp_id: productId,
    cp_mc: '银黄颗粒',
  }
  return {
    input: { flow_title: '调整终端' },
    expected: started({ dep_station_id: '', dep_station_name: '' }),
    steps: [
      {
        addRow: '终端明细',
        input: { ...input, ...typed, cp_mc: '银黄颗粒' },
        expected: added('oa_hxzd_dtl', { oa_hxzd_dtl_id: 0, ...row }),
        expectedText: { trade_name: false },
      },
      {
        editRow: ['终端明细', '银黄颗粒'],
        input: { trade_name: '众信医药' },
        expected: updated('oa_hxzd_dtl', {
          oa_hxzd_dtl_id: newest('oa_hxzd_dtl'),
          ...row,
          trade_name: '众信医药',
        }),
      },
    ],
  }
}
/**
 * A typed terminal is not in the system yet and has no id, hence 0.
 */
const addition = (terminal_lx: string) =>
  request({ terminal_name: '新开药房', terminal_lx }, { terminal_id: 0 })
/**
 * Here the terminal is picked, so its real id is expected, while the hidden `terminal_lx` stays
 * empty.
 */
const removal = request({ terminal_name: shop }, { terminal_id: shopId, terminal_lx: '' })

const supply = { terminal_name: shop, old_trade: '华康', source_trade: '众信', effect_date: '2027-01-01' }

const filing = { in_sp_caption: '调整终端', in_arch_name: '浙江档案室' }
const post = expect.stringContaining('华东商务代表(姜海燕)')
const filed = {
  ...filing,
  in_arch_code: 'DA02',
  dep_station_id: stored('pub_employee', 'station_id', { employee_name: '姜海燕' }),
}
/**
 * What a second save must carry over from the first: the new record's key and its `in_sp_id`, with
 * `isNew` turned off so that it updates instead of adding.
 */
const savedBefore = (table: string) => ({
  [`${table}_id`]: newest(table),
  in_sp_id: newest(table, 'in_sp_id'),
  isNew: false,
})

/**
 * Two products, to show that a multiple choice is sent as one comma-separated text: 板蓝根颗粒,银黄颗粒,
 * with the ids joined in the same order.
 */
const products = ['板蓝根颗粒', '银黄颗粒']
function coreRequest(controller: string, stem: string, input: Record<string, string>, terminal_id: unknown) {
  // The entry depends on the page set because the request's number does: `views` asks for the
  // series 终端变更, the other set for one named after the request's own heading, which begins with
  // 核心终端.
  return (set: string): Entry => {
    const header = { ...filed, dep_station_name: post }
    const row = { ...input, trade_name: '华康' }
    return {
      input: { ...filing, dep_station_name: '姜海燕' },
      button: 'chanpinmingxibtn',
      expected: [member(`${controller}/Add${stem}`, legacyModel({ ...header, oa_hxzd_sq_id: 0 }))],
      secondSave: member(
        `${controller}/Update${stem}`,
        legacyModel({ ...header, ...savedBefore('oa_hxzd_sq') }),
      ),
      steps: [
        (it) =>
          expect(it.bodies('WebAPI/api/Common/GetQSNo')).toEqual([
            { in_field_name: set === 'views' ? '终端变更' : expect.stringMatching(/^核心终端/) },
          ]),
        {
          addRow: '申请明细',
          input: { ...row, cp_mc: picked(products) },
          expected: member(`${controller}/${stem}DetailsNew`, {
            oa_hxzd_dtl_id: 0,
            oa_hxzd_sq_id: newest('oa_hxzd_sq'),
            ...row,
            terminal_id,
            cp_mc: products.join(','),
            cp_id: expect.stringMatching(/^\d+002,\d+006$/),
          }),
        },
      ],
    }
  }
}

const change = { ...filed, dep_station_memo: post, effect_date: '2027-01-01' }
/**
 * `area_id` and `unit_id` are missing here on purpose: they come from the pickers, and the step at
 * the end expects them beside these values.
 */
const changed = {
  unit_name: shop,
  change_lx: '删除',
  unit_address: '武林路88号',
  area_name: '杭州市',
  zd_lx: '连锁',
  gl_flag: '否',
  sb_flag: '是',
  man_num: '12',
  zd_num: '3',
  yyh: '80.5',
  change_reason: '已经停业',
  examen_path: '实地走访',
}

const bought = {
  unit_name: shop,
  jh_trade: '华康',
  jh_rq: '2026-12-20',
  cp_jc: '银黄颗粒',
  jh_num: '40',
  zdsm_memo: '补货',
}
/**
 * The typed values plus those the form fills in itself: the terminal's id from the picker, the
 * user's post and department, the location and the product's id.
 */
const purchase = {
  ...bought,
  unit_id: shopId,
  dep_station_id: mine('station_id'),
  dep_station_name: mine('station_name'),
  dep_id: mine('dep_id'),
  dep_name: mine('dep_name'),
  employee_no: 'A001',
  employee_name: '陈晓雯',
  gps_address: here.address,
  gps_jd: here.longitude,
  gps_wd: here.latitude,
  cp_id: productId,
}
/**
 * The legacy server differs in four fields. `employee_no` holds the employee's id, `dep_code` is
 * sent, `make_date` is saved, and `cp_id` keeps the whole `id|pack|unit`, where the record service
 * gets the id alone.
 */
const legacyPurchase = {
  ...purchase,
  employee_no: mine('employee_id'),
  dep_code: mine('dep_id'),
  make_date: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
  cp_id: expect.stringMatching(/^\d+006\|4g\*12袋\|盒$/),
}

// The addition and removal pages share their builders because those four requests write to the
// same tables and differ only in their flow.
testSaves({
  'qelzdsm/Apply': {
    input: bought,
    expected: added('oa_zdsm', purchase, { NotSaveUserInfo: true }),
    secondSave: updated('oa_zdsm', purchase),
  },
  'zdsm/Apply': {
    input: bought,
    expected: member('zdsm/addMainInfo', { ...legacyPurchase, oa_zdsm_id: 0, isNew: true }),
    secondSave: member('zdsm/updateMainInfo', {
      ...legacyPurchase,
      oa_zdsm_id: newest('oa_zdsm'),
      isNew: false,
    }),
  },
  'qelhxzdadd/Apply': addition('KA连锁'),
  'qelhxzdcfyadd/Apply': addition('服务中心'),
  'qelhxzddel/Apply': removal,
  'qelhxzdcfydel/Apply': removal,
  'qelzdsygg/Apply': {
    input: { change_memo: '原商业停止配送' },
    expected: started({ change_memo: '原商业停止配送' }),
    steps: [
      {
        addRow: '变更明细',
        input: supply,
        expected: added('oa_xs_zdsy_change_dtl', {
          oa_xs_zdsy_change_dtl_id: 0,
          oa_xs_zdsy_change_id: newest('oa_xs_zdsy_change'),
          terminal_id: shopId,
          ...supply,
        }),
      },
    ],
  },
  'sales/hxzd_new': coreRequest('hxzdn', 'HXZDXZ', { terminal_name: '新开药房', terminal_lx: '单店' }, 0),
  'sales/hxzd_del': coreRequest('hxzddel', 'HXZDSC', { terminal_name: shop, change_memo: '停业' }, shopId),
  'sales/NADTerminal': {
    input: { ...filing, dep_station_memo: '姜海燕', effect_date: '2027-01-01' },
    button: 'zhongduanmingxibtn',
    expected: member('nadt/AddNADTerminal', legacyModel({ ...change, gwzd_change_id: 0 })),
    secondSave: member('nadt/UpdateNADTerminal', legacyModel({ ...change, ...savedBefore('gwzd_change') })),
    steps: [
      {
        addRow: '申请明细',
        input: changed,
        expected: member('nadt/NADTerminalDetailsNew', {
          gwzd_change_dtl_id: 0,
          gwzd_change_id: newest('gwzd_change'),
          ...changed,
          unit_id: shopId,
          area_id: '3301',
        }),
      },
    ],
  },
})
