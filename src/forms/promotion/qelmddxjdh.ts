import { headerChecks, requestForm } from '../engine'
import { activity, activityChecks, activityForm, awardedChecks, feesOf } from './parts/award'
import { exceedsBenchmarks, mostlyFranchised } from './parts/awardRules'
import { relatedFlows } from '../parts/relatedFlows'

/** 门店动销奖兑现申请表: the figures of an award activity once it is over, linked to the related requests. */
export default requestForm({
  ...activityForm,
  title: '门店动销奖兑现申请表',
  fields: activity,
  checks: [
    ...headerChecks,
    ...awardedChecks,
    ['dj_kssj', '店教开始时间不能为空，请选择!'],
    ['dj_jssj', '店教结束时间不能为空，请选择!'],
    ...activityChecks,
    mostlyFranchised,
    (award) => exceedsBenchmarks(award, 2),
  ],
  lists: { tjlist: feesOf('oa_xs_dxhdxb'), prodlist: relatedFlows },
})
