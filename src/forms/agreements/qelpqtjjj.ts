import { textOf } from '../../core/utils/values'
import {
  textarea,
  headerChecks,
  requireRows,
  isEmptyOrZero,
  number,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
} from '../engine'
import { requireServerCheck } from './parts/checks'
import OtherColumns from './parts/OtherColumns.vue'
import { controlsOf } from './parts/rows'

const store = recordRows({ parent: 'oa_fee_pqtj_id', ordered: true })

/** The server returns dates with a midnight time; any other text is shown as typed. */
const formatDay = (day: unknown) => textOf(day).replace(/[T ]00:00:00.*/, '')

const uses = rowList({
  title: '费用明细',
  table: 'oa_fee_pqtj_dtl',
  fields: {
    use_memo: textarea('用途'),
    use_date: { ...text('使用日期', { placeholder: '年-月-日' }), format: formatDay },
    tj_je: number('数量(元)', { initial: 0 }),
  },
  checks: [['tj_je', '请填写数量(元)！', isEmptyOrZero]],
  controls: controlsOf('jh'),
  store,
})

const statement = rowList({
  title: '基金情况',
  table: 'oa_fee_pqtj_tj',
  fields: {
    use_memo: display('项目'),
    use_date: display('日期', { format: formatDay }),
    tj_je: display('数量(元)'),
  },
  below: OtherColumns,
  actions: [],
  store,
})

const title = '片区团建基金使用'

/** 片区团建基金使用: accounts for what a sales area has spent of its team-building fund. */
export default requestForm({
  title,
  table: 'oa_fee_pqtj',
  // Until something is typed, the record is sent without this field.
  fields: { zsr: text('主送人', { initial: undefined }) },
  // It names the addressee of the header too.
  omit: ['flow_spman'],
  onChange({ record }, field) {
    if (field === 'zsr') record.flow_spman = record.zsr ?? ''
  },
  checks: headerChecks,
  // The applicant words the title, so the proposed one is dropped.
  onLoad({ record, isNew }) {
    if (isNew.value && record.flow_title.includes(`${title}申请(`)) record.flow_title = ''
  },
  lists: { jhlist: uses, tjlist: statement },
  before: { next: [requireRows('jhlist', '请先填写申请费用明细'), requireServerCheck('in_oa_fee_pqtj_id')] },
  lock: { rows: 'ended' },
  pages: { Apply: {}, Examine: {} },
})
