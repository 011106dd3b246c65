import { date, headerChecks, group, requestForm, text } from '../engine'
import { activity, activityChecks, activityForm, awardedChecks, feesOf } from './parts/award'
import {
  benchmarksFor,
  exceedsBenchmarks,
  exceedsCap,
  growsTooLittle,
  lastTrainingDay,
  mostlyFranchised,
} from './parts/awardRules'

/** 门店动销奖: the application for a terminal's sell-through award and benchmark-store award. */
export default requestForm({
  ...activityForm,
  // The title selects the number series, which is shared with the sell-through activities.
  title: '动销活动申请(新版)',
  heading: '门店动销奖申请',
  fields: {
    ...activity,
    dj_jssj: date('店教结束', { control: 'ybendpicker', group: '店教', max: lastTrainingDay }),
    ...group('其它', {
      tjcjtc: text('推荐成交提成'),
      djsjxs: text('店教时间形式'),
      qn_dxl: text('去年动销量', { keyboard: 'decimal' }),
      ls_dxl: text('历史动销量', { keyboard: 'decimal' }),
    }),
  },
  columns: [...activityForm.columns, 'tjcjtc', 'djsjxs', 'qn_dxl', 'ls_dxl'],
  checks: [
    ...headerChecks,
    ...awardedChecks,
    ...activityChecks,
    exceedsCap,
    mostlyFranchised,
    ({ zzl, sy_dxl, mb_dxl, employeeDeptName }) => growsTooLittle(zzl, sy_dxl, mb_dxl, employeeDeptName),
    (award) => exceedsBenchmarks(award, benchmarksFor(award.cp_id)),
  ],
  lists: { tjlist: feesOf('oa_xs_dxhdxb') },
})
