/*
 * Declares a filing form with two row lists, planned purchases and discount points, whose rows are
 * tied to the filing by its key. A file must be attached before the filing is sent on. Once the
 * superior's approval has gone through, a separate request sets end_flag on the server.
 */
import { ignoreLost } from '../../core/api/networkErrors'
import { day, today } from '../../core/utils/dates'
import {
  textarea,
  date,
  headerChecks,
  requireFiles,
  hidden,
  number,
  product,
  recordRows,
  requestForm,
  rowList,
  display,
  text,
} from '../engine'
import { yearTotal } from '../agreements/parts/rows'

const store = recordRows({ parent: 'oa_xs_khbfss_id', ordered: true })

/**
 * Both lists are on the same page, so each passes its own control id.
 */
const productIn = (control: string) => product('产品规格', { cp_jc: 'cp_jc', cp_id: 'cp_id' }, { control })

const hasProduct = ['cp_jc', '产品规格不能为空，请选择!'] as const
/**
 * Quarter 1 gives the pair "jh1" and "1季度进货不能为空，请录入!".
 */
const hasQuarters = ([1, 2, 3, 4] as const).map(
  (quarter) => [`jh${quarter}`, `${quarter}季度进货不能为空，请录入!`] as const,
)

/**
 * An edit checks only the quarters, since the choice of product is locked then. The year's total
 * follows the quarters: 10, 20, 5 and 0 give 35, and raising the last to 7 gives 42.
 */
const jhlist = rowList({
  title: '进货计划',
  table: 'oa_xs_khbfss_jh',
  fields: {
    ...productIn('cppicker'),
    dw: text('单位', { initial: '盒' }),
    jh1: number('1季度进货'),
    jh2: number('2季度进货'),
    jh3: number('3季度进货'),
    jh4: number('4季度进货'),
    year_jh: yearTotal,
  },
  checks: [hasProduct, ...hasQuarters],
  updateChecks: hasQuarters,
  lockChoicesOnEdit: true,
  controls: ['addjh', 'addjhconcel', 'addjhsave'],
  store,
})

const tjlist = rowList({
  title: '折扣积分',
  table: 'oa_xs_khbfss_zkjf',
  fields: { ...productIn('cppicker1'), zkjf_bz: text('折扣积分') },
  checks: [hasProduct],
  lockChoicesOnEdit: true,
  controls: ['addtj', 'addtjconcel', 'addtjsave'],
  store,
})

/** 疫情拜访备案: a representative asks for a period in which the rules for visits are relaxed. */
export default requestForm({
  title: '疫情拜访备案',
  table: 'oa_xs_khbfss',
  fields: {
    start_date: display('开始日期', { initial: today, format: day }),
    end_date: date('结束日期', { control: 'enddatepicker' }),
    reason: textarea('原因'),
    /** 1 once the superior has approved the filing. */
    end_flag: hidden(0),
  },
  columns: ['reason', 'end_flag', 'start_date', 'end_date'],
  checks: [...headerChecks, ['reason', '请填写原因!']],
  periods: [['start_date', 'end_date']],
  lists: { jhlist, tjlist },
  before: { next: requireFiles('请上传凭证后转下一步！') },
  // Runs after every step, so it has to recognise the superior's one: there must be at least two
  // ideas, and the last must carry that step's name. Without a flow the list is empty and nothing
  // is sent.
  async afterNext({ api, flow, key }) {
    const ideas = flow?.ideas() ?? []
    if (ideas.length < 2 || ideas.at(-1)?.actname !== '上级领导审批') return
    // Neither awaited nor reported: the approval has already succeeded.
    void ignoreLost(() =>
      api.newauth('buzupdate_url', {
        TableName: 'oa_xs_khbfss',
        PKFieldName: 'oa_xs_khbfss_id',
        BuzPKID: key(),
        BuzJSON: JSON.stringify({ end_flag: 1 }),
      }),
    )
  },
  lock: { untilSaved: true },
  pages: { Apply: {}, Examine: {} },
})
