/*
 * Defines a promotion request made of one record and one row list, which both page sets keep under
 * the key tjlist. By default the rows are sales targets per product, and the policy text is
 * fetched on load. The views_wf2 set puts reward rows from another table under that key, lets
 * products be picked for the record itself and drops the policy request. There, saving a record
 * that was already stored also starts a reload of the rows.
 */
import { rowsOf } from '../../core/api/answers'
import { ignoreLost } from '../../core/api/networkErrors'
import { tableQuery } from '../../core/api/queries'
import {
  textarea,
  date,
  headerChecks,
  group,
  hiddenKey,
  products,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
  type Form,
} from '../engine'
import { applicantsPost } from '../parts/applicant'
import { phone, promotionTerm } from './parts/activities'
import { requiredChecks, requireComplete } from './parts/checks'
import { term, unitB } from './parts/fields'
import { controlsOf } from './parts/rows'

/**
 * Shared by both row lists, so target rows and reward rows hang on the same parent key although
 * their tables differ.
 */
const store = recordRows({ parent: 'oa_fxhd_qysq_id', ordered: true })
/**
 * Used by the product field of the target rows and by the activity products of views_wf2; each
 * adds its own options to it.
 */
const productPicker = { control: 'cpsel', selectnum: 'zdmc' }

/**
 * Only the default page set shows these rows, since views_wf2 replaces tjlist with the reward
 * rows.
 */
const targets = rowList({
  title: '销量目标',
  table: 'oa_fxhd_qysq_cx_dtl',
  fields: {
    ...products(
      '产品规格',
      { product_name: 'cp_jc', product_id: 'cp_id' },
      { ...productPicker, multi: 0, noKey: 0, required: '产品规格不能为空，请选择!' },
    ),
    last_selnum: text('前期销量', { keyboard: 'decimal' }),
    goal_selnum: text('目标销量', { keyboard: 'decimal' }),
  },
  controls: controlsOf('tj'),
  store,
})

/** The views_wf2 server keeps a line for each product of the activity. */
const rewards = rowList({
  title: '促销奖励',
  table: 'oa_fxhd_qysq_dtl',
  fields: { cp_id: hiddenKey(0), cp_name: display('产品'), mjbz: text('每件包装'), cxjl: text('促销奖励') },
  actions: ['update', 'remove'],
  store,
})

/** The policy is display-only, so a failure to load it is ignored. */
async function loadPolicy({ api, record }: Pick<Form, 'api' | 'record'>) {
  // Both conditions narrow the query to one policy entry; if several rows come back, only the
  // first is used.
  const query = tableQuery('pub_class', [
    ['class_kind', '=', 'OA|FXHD', 'int'],
    ['class_code', '=', 1, 'int'],
  ])
  // An accepted answer without rows sets the policy to an empty text. With any other outcome the
  // field keeps the value it had.
  const outcome = await ignoreLost(() => api.newauth('listquery_url', query))
  if (outcome.is === 'accepted') record.fqycxzc = rowsOf(outcome.answer)[0]?.class_name ?? ''
}

/**
 * Fixed wording shown to the user. It comes from the initial value and is left out of the save, so
 * a change here also changes what older requests display.
 */
const clause = (label: string, initial: string) => display(label, { initial, saved: false })

/** 分销活动: asks for a promotion that a distributor runs among its customers. */
export default requestForm({
  title: '分销活动',
  table: 'oa_fxhd_qysq',
  fields: {
    ...group('乙方', {
      ...unitB(),
      client_qy_man: display('乙方授权代表', { saved: false, loaded: true }),
      client_lx_phone: phone,
    }),
    ...group('促销活动', {
      ...promotionTerm,
      cp_names: display('活动产品'),
      cp_ids: hiddenKey(),
      cxhd_qy: textarea('促销区域'),
      cxdx: textarea('促销对象', { initial: '零售药店、连锁、诊所及医疗机构。' }),
      fqycxzc: display('促销政策', { saved: false }),
    }),
    ...group('宣传', {
      showtext2: clause('宣传约定', '乙方承诺活动提前一周进行全方位宣传'),
      ...term,
      xc_fs: textarea('宣传方式'),
    }),
    ...group('约定', {
      jl_je: text('奖励金额', { keyboard: 'decimal' }),
      qy_rq: date('奖励兑现日期', { control: 'qydatepicker' }),
      showtext: clause('兑现方式', '甲方根据活动进货量及促销奖励政策以折扣折让的形式兑现给乙方'),
      other_memo: textarea('其它约定'),
    }),
    // Placeholders for the column order; `extraColumns` supplies the values.
    dep_id: hiddenKey('', { saved: false }),
    dep_station_id: hiddenKey('', { saved: false }),
  },
  columns: [
    'client_id',
    'client_name',
    'client_lx_phone',
    'cx_start_date',
    'cx_end_date',
    'start_date',
    'end_date',
    'jl_je',
    'qy_rq',
    'cxhd_qy',
    'cxdx',
    'dep_id',
    'dep_station_id',
    'xc_fs',
    'other_memo',
    'cp_ids',
    'cp_names',
  ],
  extraColumns: applicantsPost,
  checks: [
    ...headerChecks,
    ...requiredChecks('client_name'),
    ['cx_start_date', '请填写促销活动开始日期!'],
    ['start_date', '请填写宣传开始日期!'],
    ['end_date', '请填写宣传结束日期!'],
    ['qy_rq', '请填写奖励兑现日期!'],
  ],
  periods: [['start_date', 'end_date']],
  lists: { tjlist: targets },
  onLoad: loadPolicy,
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: {} },
  views_wf2: {
    fields: {
      ...products(
        '活动产品',
        { cp_names: 'cp_jc', cp_ids: 'cp_id' },
        { ...productPicker, group: '促销活动', emptyValues: { cp_ids: '' } },
      ),
      other_memo: textarea('其它约定', { initial: '单次进货10盒—300盒,每进10盒送1盒。', group: '约定' }),
    },
    lists: { tjlist: rewards },
    onLoad: undefined,
    // A save can change the products. After the first, the rows are loaded anyway.
    onSaved: ({ lists }, wasNew) => wasNew || void ignoreLost(lists.tjlist.load),
  },
})
