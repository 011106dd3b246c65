/*
 * Checks what the customer forms send when they are filled in, saved, saved again and given rows.
 * The constants hold the typed input, and `file`, `report`, `sheet` and `count` combine it with
 * keys and user data into the expected requests. `testSaves` takes one entry per form path and
 * runs it. Key 0 stands for a record or row that is still to be created.
 */
import {
  added,
  expectWrites,
  press,
  called,
  picked,
  startedWith,
  type Parameters,
  member,
  mine,
  newest,
  stored,
  testSaves,
  updated,
  type Entry,
} from '../../../tests/forms'

const unit_name = '杭州市第一人民医院'
const unit_id = stored('xs_unit', 'unit_id', { unit_name })

const person = {
  client_name: '欧阳明月',
  unit_name,
  sex: '女',
  borth_date: '1980-05-20',
  client_kind: '处方医生',
  client_level: 'B级',
  client_dep: '儿科',
  client_station: '副主任',
  edu_level: '博士',
  school: '浙江大学',
  specialty: '临床医学',
  tech_kind: '副主任医师',
  mobile: '13800000520',
  xqah: '书法',
  work_memo: '每周三出诊',
  work_tel: '0571-8700001',
  time_area: '下午四点以后',
  home_family: '三口之家',
  home_address: '文三路 1 号',
  home_tel: '0571-8700002',
  email: 'ouyang@example.com',
  qq: '10001',
  msn: 'ouyang@example.org',
}
/**
 * `borth_area` is kept apart because the `person` form omits it, while the two `customerFile`
 * forms show it.
 */
const born = { ...person, borth_area: '绍兴' }
/**
 * These fields are missing from `person` and from the `views_wf2` page of `qelkhzl`, so they are
 * added just where the page has them.
 */
const chain = { lastyearsales: '12万', hq_address: '解放路 2 号', car_msg: '浙A·00520', bz: '老客户' }
const relative = {
  family_relation: '子女',
  name1: '欧阳小雨',
  work_unit: '学军小学',
  memo: '三年级',
  borth_date: '2017-01-09',
}
const job = { work_date: '2006至2012', work_unit: '省儿童医院', work_memo: '住院医师' }

/**
 * `as const` keeps each pair a fixed tuple, so that it can be spread into the two parameters of
 * `newest`.
 */
const [family, work] = [
  ['pub_client_family', 'client_family_id'],
  ['pub_client_work', 'client_work_id'],
] as const
/**
 * Expected when a record or row is added, but not when it is updated.
 */
const anonymous = { NotSaveUserInfo: true }
/**
 * Values that the user doesn't type: the post comes from the signed-in user, and `unit_id` comes
 * with the unit picked by name.
 */
const owned = { dep_station_id: mine('station_id'), unit_id }

/**
 * Builds the entry for a form made with `customerFile`. `extra` holds values that the form sends
 * although the test doesn't type them, such as `makeman_name`, so they are expected but left out
 * of `input`.
 */
function file(table: string, input: Record<string, string>, extra = {}): Entry {
  // This runs while the entries are being defined, before any form has saved, so `newest` has to
  // describe a key that is looked up later.
  const client_id = newest(table, 'client_id')
  const record = { ...owned, ...input, ...extra }
  // The order matters. The rows need the `client_id` of the saved record, and the last step finds
  // the job added just before it by its text 省儿童医院. That edit changes one field but expects the
  // whole row to be sent.
  return {
    input,
    expected: added([table, 'client_id'], { client_id: 0, ...record }, anonymous),
    secondSave: updated([table, 'client_id'], { client_id, ...record }),
    steps: [
      {
        addRow: '家庭成员',
        input: relative,
        expected: added(family, { client_family_id: 0, client_id, ...relative }, anonymous),
      },
      {
        addRow: '工作经历',
        input: job,
        expected: added(work, { client_work_id: 0, client_id, ...job }, anonymous),
      },
      {
        editRow: ['工作经历', '省儿童医院'],
        input: { work_memo: '主治医师' },
        expected: updated(work, {
          client_work_id: newest(...work),
          client_id,
          ...job,
          work_memo: '主治医师',
        }),
      },
    ],
  }
}

/**
 * `person` saves through a controller, but its profiles are in the same `pub_client` table, so its
 * second save is checked against the newest key there.
 */
const client_id = newest('pub_client', 'client_id')
const profile = { ...person, ...owned }

const month = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`

/**
 * The first save passes 0 and a later one the stored key; the other parameters are the same both
 * times. Product and month are typed as names, so their ids are looked up by name.
 */
const sheet = (key: unknown) =>
  called('pro_oa_client_sell_edit', {
    in_oa_client_sell_id: ['integer', key],
    in_dep_station_id: ['integer', mine('station_id')],
    in_dep_station_name: ['varchar', mine('station_name')],
    in_dep_id: ['integer', mine('dep_id')],
    in_dep_name: ['varchar', mine('dep_name')],
    in_employee_id: ['integer', mine('employee_id')],
    in_employee_name: ['varchar', '陈晓雯'],
    in_employee_no: ['varchar', 'A001'],
    in_period_id: ['integer', stored('pub_period', 'period_id', { period_name: month })],
    in_period_name: ['varchar', month],
    in_cp_id: ['integer', stored('xs_cp', 'cp_id', { cp_jc: '复方丹参片' })],
    in_cp_jc: ['varchar', '复方丹参片'],
  })

/**
 * The count is expected as the typed text, such as '36', even though its parameter is declared as
 * an integer. The customer is sent as an id.
 */
const count = (key: unknown, sell_num: string) =>
  called('pro_oa_client_sell_dtl_edit', {
    in_oa_client_sell_dtl_id: ['integer', key],
    in_oa_client_sell_id: ['integer', newest('oa_client_sell')],
    in_client_id: ['integer', stored('pub_client', 'client_id', { client_name: '何美玲' })],
    in_sell_num: ['integer', sell_num],
  })

/**
 * Builds the entry for a terminal report. The first save must start a flow with these parameters,
 * while the second calls the edit procedure `pro_<table>_edit` directly. `ownParameters` are the
 * columns in which the two reports differ.
 */
function report(table: string, input: Entry['input'], ownParameters: Parameters): Entry {
  // A function of the key, because the two saves differ in nothing else: 0 at first, then the key
  // of the new record.
  const parameters = (key: unknown): Parameters => ({
    [`in_${table}_id`]: ['integer', key],
    in_dep_station_id: ['integer', mine('station_id')],
    in_dep_station_memo: ['varchar', mine('station_name')],
    in_dep_id: ['integer', mine('dep_id')],
    in_dep_name: ['varchar', mine('dep_name')],
    in_unit_id: ['integer', unit_id],
    in_unit_name: ['varchar', unit_name],
    ...ownParameters,
    in_employee_id: ['integer', mine('employee_id')],
    in_employee_name: ['varchar', '陈晓雯'],
    in_employee_no: ['varchar', 'A001'],
  })
  return {
    input: { unit_name, ...input },
    expected: startedWith(parameters(0)),
    secondSave: called(`pro_${table}_edit`, parameters(newest(table))),
    // Its only step ends the flow, so there is no approver to open it.
    submit: false,
  }
}

// The paths leave out the page set. Where the sets show different fields, as for `qelkhzl`, the
// entry is a function of `set`. The `person` form sends `isNew` with its record, true at first and
// false on the second save. `qelkhxs` is reopened through `appO_Id`, where that form looks for its
// key.
testSaves({
  'qelkhxs/Apply': {
    input: { cp_jc: '复方丹参片', period_name: month },
    expected: sheet(0),
    steps: [
      // A later save shows no message.
      (it) => expectWrites(it, sheet(newest('oa_client_sell')), () => press('saveinfobtn')),
      {
        addRow: '客户销量',
        input: { client_name: '何美玲', sell_num: '36' },
        expected: count(0, '36'),
        expectedText: { sell_num: false },
      },
      {
        editRow: ['客户销量', '何美玲'],
        input: { sell_num: '48' },
        expected: count(newest('oa_client_sell_dtl'), '48'),
      },
    ],
    reopen: ['qelkhxs/Apply', { appO_Id: newest('oa_client_sell') as never, viewflag: true }],
  },
  'qelkhdev/Apply': report(
    'oa_client_dev',
    {
      unit_lx: '连锁',
      dev_num: '3',
      jh_cp: '首批两箱',
      jh_num: '240盒',
      jh_trade: '华康医药',
      jh_rq: '2026-12-20 09:30',
    },
    {
      in_unit_lx: ['varchar', '连锁'],
      in_dev_num: ['integer', '3'],
      in_jh_rq: ['varchar', '2026-12-20 09:30'],
      in_jh_cp: ['varchar', '首批两箱'],
      in_jh_num: ['varchar', '240盒'],
      in_jh_trade: ['varchar', '华康医药'],
    },
  ),
  'qelkhexpand/Apply': report(
    'oa_client_expand',
    {
      ks_dep: '儿科',
      client_name: '欧阳明月',
      jh_cp: picked(['感冒灵颗粒', '复方丹参片']),
      memo: '华康医药',
    },
    {
      in_ks_dep: ['varchar', '儿科'],
      in_client_name: ['varchar', '欧阳明月'],
      in_jh_cp: ['varchar', '感冒灵颗粒,复方丹参片'],
      in_memo: ['varchar', '华康医药'],
    },
  ),
  'qelkhzl/Apply': (set) =>
    set === 'views'
      ? file(
          'pub_client',
          { ...born, ...chain, society_client_station: '学会委员' },
          { makeman_name: mine('station_name') },
        )
      : file('pub_client', born),
  'qelvipkhzl/Apply': file('pub_client_vip', { ...born, ...chain, lastupdateman: '陈晓雯' }),
  'person/Apply': {
    input: person,
    expected: member('khzl/addMainInfo', { client_id: 0, ...profile, isNew: true }),
    secondSave: member('khzl/updateMainInfo', { client_id, ...profile, isNew: false }),
    steps: [
      {
        addRow: '家庭成员',
        input: relative,
        expected: member('khzl/addSubInfo', { client_family_id: 0, client_id, ...relative }),
      },
      {
        addRow: '工作经历',
        input: job,
        expected: member('khzl/addWorkInfo', { client_work_id: 0, client_id, ...job }),
      },
      {
        editRow: ['家庭成员', '欧阳小雨'],
        input: { memo: '四年级' },
        expected: member('khzl/updateSubInfo', {
          client_family_id: newest(...family),
          client_id,
          ...relative,
          memo: '四年级',
        }),
      },
    ],
  },
})
