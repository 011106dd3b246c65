/*
 * Defines a chain's monthly activity with two row lists, product targets and fee items, which hang
 * on the main record through one store setup. The applicant's page checks each row. The approver's
 * page swaps in copies of both lists with empty checks, so incomplete rows pass there.
 */
import {
  choice,
  headerChecks,
  isEmptyOrZero,
  hidden,
  hiddenKey,
  number,
  product,
  recordRows,
  requestForm,
  rowList,
  terminal,
  text,
} from '../engine'

const store = recordRows({ parent: 'oa_xs_lsdxhd_id', ordered: true })

const { cp_id, cp_jc } = product('产品', { cp_jc: 'cp_jc', cp_id: 'cp_id' }, { control: 'cppicker2' })

/**
 * Both figures start at 0, so an ordinary empty check would accept an untouched row;
 * `isEmptyOrZero` refuses it. `fee_obj` and `amount` are hidden here and start as '' and 0.
 */
const jglist = rowList({
  title: '产品目标',
  table: 'oa_xs_lsdxhd_dtl',
  fields: {
    cp_id,
    cp_jc,
    per_month_num: number('上月预计动销量', { initial: 0 }),
    goal_num: number('目标动销量', { initial: 0 }),
    fee_obj: hidden(''),
    amount: hiddenKey(0),
  },
  checks: [
    ['cp_jc', '请选择产品'],
    ['per_month_num', '请选填写上月预计动销量', isEmptyOrZero],
    ['goal_num', '请选填写目标动销量', isEmptyOrZero],
  ],
  lockChoicesOnEdit: true,
  controls: ['addjg', 'addjgconcel', 'addjgsave'],
  store,
})

/**
 * Only `amount` needs `isEmptyOrZero`, because it starts at 0 while `fee_obj` starts without a
 * value.
 */
const jhlist = rowList({
  title: '费用项',
  table: 'oa_xs_lsdxhd_dtl_feeobj',
  fields: { fee_obj: text('费用项'), amount: number('金额(元)', { initial: 0 }) },
  checks: [
    ['fee_obj', '请选填写费用项'],
    ['amount', '请选填写金额', isEmptyOrZero],
  ],
  controls: ['addjh', 'addjhconcel', 'addjhsave'],
  store,
})

/** Only the month is stored, not the year. */
const months = Array.from({ length: 12 }, (_, index) => ({ text: `${index + 1}月`, value: index + 1 }))

/** 连锁动销活动: a month's sell-through activity of a chain, with its targets and fees. */
export default requestForm({
  title: '连锁动销活动',
  table: 'oa_xs_lsdxhd',
  sets: ['views'],
  fields: {
    ...terminal('终端名称', { unit_name: 'unit_name', unit_id: 'unit_id' }, { control: 'zdmc', noKey: '0' }),
    active_month: choice('活动月份', { items: months, control: 'startdatepicker' }),
  },
  columns: ['unit_id', 'unit_name', 'active_month'],
  checks: headerChecks,
  lists: { jglist, jhlist },
  lock: { untilSaved: true },
  pages: {
    Apply: {},
    Examine: { lists: { jglist: { ...jglist, checks: [] }, jhlist: { ...jhlist, checks: [] } } },
  },
})
