import type { Row } from '../../../core/api/answers'
import { userLoader } from '../../../core/api/baseInfo'
import { newest } from '../../../core/async/newest'
import { divide } from '../../../core/utils/money'
import { ignoreLost } from '../../../core/api/networkErrors'
import { acceptedRow } from '../../../core/api/transport'
import { textOf } from '../../../core/utils/values'
import type { RowList } from '../../../rows/rowList'
import {
  hidden,
  isEmptyOrZero,
  number,
  procedureRows,
  rowList,
  display,
  text,
  withOptions,
  type RowOwner,
} from '../../engine'
import GroupMark from './GroupMark.vue'
import { listGoals } from './sheet'

/** The completion rate (wcl) is listed in percent, which may come with signs. */
const withoutSigns = (rate: unknown) => rate && textOf(rate).replace('%', '').replace('※', '')

/** Returns a callback that reloads the total: the server adds up the scores, so it changes with each. */
function totalReloader({ api, record }: RowOwner) {
  const startRequest = newest()
  return async () => {
    const isNewest = startRequest()
    const query = { TableName: 'oa_hr_mbzl_kh', PKFieldName: 'oa_hr_mbzl_kh_id', BuzPKID: record.buzPKID }
    const outcome = await api.newauth('singlequery_url', query)
    const stored = acceptedRow(outcome)
    if (isNewest() && stored) record.sum_fs = stored.sum_fs
  }
}

/** `savedRate` turns the completion rate into what the server expects. */
const resultStore =
  (savedRate: (percent: unknown) => unknown): RowList['store'] =>
  (owner, list) => {
    const reloadTotal = totalReloader(owner)
    const { update } = procedureRows({
      save: 'pro_oa_hr_mbzl_dtl_kh_update',
      columns: {
        oa_hr_mbzl_dtl_id: 'int',
        pre_fact_jg3: 'varchar',
        pre_fact_jg2: 'varchar',
        pre_fact_jg1: 'varchar',
        cur_fact_jg: 'varchar',
        // The server declares the rate and the score as int, but keeps their decimals.
        wcl: 'int',
        item_df: 'int',
        sys_makeman: 'varchar',
      },
      anonymous: true,
      onResponse: () => ignoreLost(reloadTotal),
    })(owner, list)
    const loadUser = userLoader(owner.api)
    return {
      reloadAfterChange: true,
      async list() {
        const rows = await listGoals(owner, 'GetOAHrMbzlKHDtlInfo', 'int', owner.record.oa_hr_mbzl_id)
        return rows?.map((row) => ({ ...row, wcl: withoutSigns(row.wcl) }))
      },
      async update(row) {
        // A score is saved in the name of whoever gives it, who need not be the applicant.
        const user = await loadUser()
        const sent = user && { ...row, wcl: savedRate(row.wcl), sys_makeman: user.employeeName }
        return sent && (await update(sent)) && row
      },
    }
  }

const goal = {
  ...withOptions(
    {
      kh_item_name: display('考核指标'),
      item_qz: display('权重'),
      item_goal: display('目标值'),
      pg_bz: display('评估标准'),
    },
    { saved: false },
  ),
  pre_fact_jg1: hidden(''),
  pre_fact_jg2: hidden(''),
  pre_fact_jg3: hidden(''),
  cur_fact_jg: text('本期实绩'),
}
const results = { title: '目标评估', table: 'oa_hr_mbzl_dtl', labels: { none: '没有绩效目标' } }

/** The rate as a fraction. One that is missing or can't be read goes back as it was listed. */
function asFraction(percent: unknown) {
  const fraction = percent === null ? NaN : divide(percent, 100)
  return Number.isNaN(fraction) ? percent : fraction
}

/** The goals of the assessed sheet, with their results. */
export const resultRows = rowList({
  ...results,
  fields: { ...goal, wcl: number('完成率(%)'), item_df: number('得分') },
  store: resultStore(asFraction),
  onOpen: ({ cw_flag }: Row) => (cw_flag === '财务' ? '财务指标不能编辑，请选择其他项。' : undefined),
})

const isMerged = ({ merge_flag }: Row) => !isEmptyOrZero(merge_flag)

/** In a merged group, only the row with the weight is rated. */
const isRated = (row: Row) => !isMerged(row) || !isEmptyOrZero(row.item_qz)

/** The variant for views_wf2, which marks merged groups and leaves their scores to the server. */
export const groupedResultRows = rowList({
  ...results,
  fields: {
    ...goal,
    item_qz: { ...goal.item_qz, format: (weight, { record }) => (isRated(record) ? textOf(weight) : '/') },
    wcl: number('完成率(%)', { visible: isRated }),
    avg_wcl: display('平均完成率', {
      saved: false,
      format: (rate) => (isEmptyOrZero(rate) ? '/' : textOf(rate)),
    }),
    item_df: number('得分', { visible: isRated, readonly: isMerged }),
  },
  store: resultStore((percent) => percent),
  corner: GroupMark,
})
