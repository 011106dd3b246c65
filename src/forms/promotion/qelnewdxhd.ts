/*
 * Defines the sell-through request whose products live in target rows instead of on the main
 * record. The main record still carries a product name and key, which an action can empty while
 * the record is unlocked. The `views_wf2` variant replaces the product field of the rows with a
 * picker of its own and offers no such action.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  applicantButtons,
  headerChecks,
  hiddenKey,
  picker,
  products,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
} from '../engine'
import { applicantsPost } from '../parts/applicant'
import { activityColumns, sellingPlace, sellingTerms } from './parts/activity'

const productOptions = { control: 'cpxz', required: '产品规格不能为空，请选择!' }

const tjlist = rowList({
  title: '产品目标',
  table: 'oa_xs_dxhd_dtl',
  fields: {
    ...products('产品规格', { product_name: 'cp_jc', product_id: 'cp_id' }, { ...productOptions, noKey: 0 }),
    last_selnum: text('前期动销量', { keyboard: 'decimal' }),
    goal_selnum: text('目标动销量', { keyboard: 'decimal' }),
  },
  controls: ['addtj', 'addtjconcel', 'addtjsave'],
  store: recordRows({ parent: 'oa_xs_dxhd_id', ordered: true, keyless: true }),
})

/**
 * Replaces only `product_name` in the `views_wf2` rows; the other row fields are kept.
 */
const oneProduct = picker(
  '产品规格',
  {
    opener: newcommonOpeners.opentgcpxz,
    args: () => ['cpxz', 0],
    // Takes the first picked product only, and turns its key into text.
    toValues: ([{ cp_id, cp_jc }]) => ({ product_id: String(cp_id), product_name: cp_jc }),
  },
  productOptions,
)

/** 动销活动申请: an activity that sells through a terminal's stock, with a target for each product. */
export default requestForm({
  title: '动销活动申请(新版)',
  table: 'oa_xs_dxhd',
  fields: {
    ...sellingPlace(),
    // Products are chosen in the rows; any stored on the record itself can only be cleared.
    cp_jc: display('产品规格'),
    cp_id: hiddenKey(0),
    per_month_num: text('上月预计动销量', { keyboard: 'decimal' }),
    goal_num: text('目标动销量', { keyboard: 'decimal' }),
    ...sellingTerms,
  },
  columns: activityColumns,
  extraColumns: applicantsPost,
  checks: headerChecks,
  periods: [
    ['active_start', 'active_end'],
    ['yb_start', 'yb_end'],
  ],
  // Yields false instead of a button when no product name is stored or the record is locked.
  actions: ({ record, formState, locked }) => [
    !!record.cp_jc &&
      !locked.value.record && {
        id: 'clear',
        label: '清除产品',
        // Name and key change in one call, so no key stays behind without its name.
        run: () => formState.setValue('cp_jc', '', { cp_id: 0 }),
      },
  ],
  lists: { tjlist },
  lock: { rows: 'submitted', untilSaved: true },
  pages: { Apply: { buttons: applicantButtons }, Examine: {} },
  views_wf2: {
    lists: { tjlist: { ...tjlist, fields: { ...tjlist.fields, product_name: oneProduct } } },
    actions: () => [],
  },
})
