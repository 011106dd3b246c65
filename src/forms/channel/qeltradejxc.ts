/*
 * Reports a chain's purchases and sales for a month and works out the stock that is left. Opening
 * stock comes from the lines of an earlier report, which are loaded when a stored report opens and
 * again after a save. A new line can be neither opened nor stored until they are there, because
 * its opening stock would wrongly count as zero. From then on choosing a product fills in the
 * opening stock, and the closing stock follows from it and the two typed quantities.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { during, toast } from '../../platform/dialogs'
import {
  hiddenKey,
  number,
  rowPicker,
  requestForm,
  rowList,
  display,
  terminal,
  text,
  type RowOwner,
} from '../engine'
import { noDuplicate } from '../parts/duplicates'
import { deleteByProcedure } from './parts/deletion'
import { procedureLines, searchableProduct } from './parts/lines'
import { closingStock, loadPreviousLines, openingStock, previousLines } from './parts/stock'

const table = 'oa_xs_trade_jxc'
const stockUnknown = '上上月库存量没有加载成功，请稍后重试'

/**
 * An empty value counts as 0 and text that is no number as NaN, so neither is negative. Missing
 * quantities are caught by the entries without this test.
 */
const isNegative = (value: unknown) => Number(value) < 0

/**
 * Shared by new and changed lines. The closing stock has no entry for being empty, as it is
 * computed; it can still turn negative when more is sold than was there.
 */
const quantityChecks = [
  ['gj_num', '请填写进购产品数量'],
  ['gj_num', '进购产品数量不能为负数', isNegative],
  ['dx_num', '请填写上月动销量'],
  ['dx_num', '上月动销量不能为负数', isNegative],
  ['kc_num', '上月底库存量不能为负数', isNegative],
] as const

/** The report can be saved with another month while a new line is open. */
function needsPreviousLines(_: unknown, owner: RowOwner) {
  // Refuses at once but starts loading in the background, so a later attempt can succeed.
  const list = previousLines(owner)
  if (list?.state.value === 'loaded') return false
  void list?.ensureLoaded()
  return stockUnknown
}

const chanplist = rowList({
  title: '产品明细',
  table: `${table}_dtl`,
  fields: {
    oa_xs_trade_jxc_dtl_id: hiddenKey(0),
    ...searchableProduct('进购产品规格', 'buy_product', { control: 'cppicker', searchControl: 'cpxz' }),
    /** The product whose opening stock was last shown in a toast. */
    announced: hiddenKey('', { saved: false }),
    sykc_num: display('上上月库存量', { initial: 0 }),
    gj_num: number('进购产品数量', { integer: true }),
    dx_num: number('上月动销量', { integer: true }),
    kc_num: display('上月底库存量', {
      computed: { from: ['sykc_num', 'gj_num', 'dx_num'], value: closingStock },
    }),
    memo: text('备注'),
  },
  // Waits for the earlier lines before the row opens. A failed load and a missing list both end in
  // the message.
  beforeAdd: async (_, owner) =>
    !(await during('', async () => previousLines(owner)?.ensureLoaded())) && stockUnknown,
  calculate(line, owner) {
    // A stored line keeps the opening stock that it was saved with.
    if (line.oa_xs_trade_jxc_dtl_id) return
    // Undefined and null differ here: both give an opening stock of 0, but null is announced as 0
    // and undefined isn't announced. Remembering the announced product keeps the toast from coming
    // back when the line is calculated again for the same product.
    const stock = openingStock(previousLines(owner)?.items.value ?? [], line.buy_product_id)
    if (stock !== undefined && line.announced !== line.buy_product_id) toast(`上上月库存量为${stock ?? 0}`)
    line.announced = line.buy_product_id
    line.sykc_num = stock ?? 0
  },
  checks: [needsPreviousLines, ['buy_product_name', '请填写进购产品规格'], ...quantityChecks],
  updateChecks: quantityChecks,
  lockChoicesOnEdit: true,
  store: procedureLines(table, {
    buy_product_name: 'varchar',
    buy_product_id: 'int',
    gj_num: 'int',
    dx_num: 'int',
    kc_num: 'int',
    sykc_num: 'int',
    memo: 'varchar',
  }),
})

/** A post reports each chain once a month. */
const rejectDuplicate = noDuplicate(
  'funcnonequery_url',
  'getishaveoaxstradejxc1',
  (record) => [
    ['in_oa_xs_trade_jxc_id', 'int', record.buzPKID],
    ['in_unit_id', 'int', record.trade_id],
    ['in_date', 'varchar', record.sell_month],
    ['in_stationid', 'varchar', record.employeeStationID],
  ],
  '此数据已存在,请到我的拟稿中查询',
)

/** 连锁进销存数据: what a chain bought (进), sold (销) and held (存) in a month. */
export default requestForm({
  title: '连锁进销存数据',
  table,
  sets: ['views'],
  fields: {
    ...terminal(
      '连锁名称',
      { trade_name: 'unit_name', trade_id: 'unit_id' },
      { control: 'ghdw', selectnum: 'zdmc', required: '请选择相应连锁名称!' },
    ),
    ...rowPicker(
      '销售月份',
      { month_text: 'month_text', sell_month: 'month_date' },
      { opener: newcommonOpeners.openmCtr005, args: () => ['month', 0] },
      { control: 'mm', required: '请选择相应销售月份!' },
    ),
  },
  columns: ['trade_name', 'trade_id', 'sell_month', 'month_text'],
  checks: [['flow_title', '请填写请示标题!']],
  lists: { chanplist },
  // A new report has nothing to load for yet; its first save does that. Later saves load again
  // because the month may have changed.
  onLoad: (form) => !form.isNew.value && loadPreviousLines(form),
  onSaved: loadPreviousLines,
  before: { save: rejectDuplicate },
  distributes: 'only',
  onDelete: deleteByProcedure(table),
  photos: { saveType: 1 },
  pages: { Apply: {}, Examine: {} },
})
