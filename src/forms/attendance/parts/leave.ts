import { DateDiff, day } from '../../../core/utils/dates'
import { isEmpty, isEmptyOrZero } from '../../../core/utils/values'

/**
 * The length of a leave in days, to the half day: it starts and ends in the morning (上午) or the afternoon (下午).
 * Every calendar day counts; a reversed period returns 0 or less, and one without both dates has no length.
 */
export function leaveDays(start: unknown, startHalf: unknown, end: unknown, endHalf: unknown): number | '' {
  if (isEmpty(start) || isEmpty(end)) return ''
  const sameHalf = (startHalf || '上午') === (endHalf || '下午')
  const days = DateDiff(day(start), day(end), 'days')
  if (days === 0) return sameHalf ? 0.5 : 1
  if (sameHalf) return days + 0.5
  return startHalf === '下午' ? days : days + 1
}

/** The hours of a leave, which only count within one day. */
export const leaveHours = (start: unknown, _startHalf: unknown, end: unknown) =>
  !isEmpty(start) && !isEmpty(end) && day(start) !== day(end) ? 0 : undefined

/** The checks on a leave's period. */
export const leaveTimeChecks = [
  ['rest_start_date', '请选择休假开始时间!'],
  ['rest_end_date', '请选择休假结束时间!'],
  ['rest_day_num', '请选择休假结束时间!', isEmptyOrZero],
  ['rest_day_num', '结束日期不能小于开始日期！', (days: unknown) => Number(days) < 0],
] as const

interface Policy {
  /** A short note beside the type. */
  hint?: string
  points: readonly string[]
}

const maternity: Policy = { points: ['已缴纳生育保险的，休假天数按当地规定执行。', '须一次性连续休完。'] }

/** The firm's rules for each leave type. Display only; the app does not enforce them. */
const policies: Record<string, Policy> = {
  年假: {
    hint: '年假  入职满一年可休；三天及以上须提前一周申请；销售代表、主管、省区经理须当月业绩指标全部完成方可休假。',
    points: [
      '入职满一年后方可享受年假。',
      '休假三天及以上的，须提前一周申请。',
      '销售人员须在当月业绩指标完成后方可休假。',
    ],
  },
  无薪事假: {
    points: [
      '仅限紧急个人事务。',
      '扣款=基本工资÷21.75×休假天数。',
      '全年累计超过15天的，公司可能调整其岗位。',
    ],
  },
  病假: {
    points: [
      '每自然年最多12个工作日全薪病假，按实际工作月数折算。',
      '以半天为单位，不可预支。',
      '病假工资不低于当地最低工资标准的80%。',
      '连续病假超过15天的，公司可能调整其岗位。',
    ],
  },
  婚假: {
    points: [
      '合同期内登记结婚的，享受三个工作日带薪婚假。',
      '入职后登记的，须在登记之日起12个月内一次性休完，不结转、不折现、不预支。',
      '结婚礼金由人力资源部发放。',
      '入职前已登记结婚的不享受婚假。',
    ],
  },
  产假: maternity,
  流产假: maternity,
  产检假: {
    points: [
      '按合同履行地规定执行，须提供产检证明。',
      '怀孕七个月以前每月一次。',
      '怀孕八个月起每半个月一次。',
    ],
  },
  丧假: {
    hint: '丧假  父母、配偶、子女及配偶父母去世可休；带薪三天，超出部分按事假计；须注明与逝者关系，一次性休完。',
    points: [
      '父母、配偶、子女及配偶父母去世的，享受三天带薪丧假，超出部分按事假计。',
      '须在去世之日起七天内休完。',
    ],
  },
}

/** The short note of a leave type and its numbered explanation; both empty for a type without rules. */
export function leaveNotes(type: string): { rest_bz: string; xjsm: string } {
  const { hint = '', points = [] } = policies[type] ?? {}
  return { rest_bz: hint, xjsm: points.map((point, position) => `${position + 1}.${point}`).join('\n') }
}

const proofs: Record<string, string> = {
  病假:
    '小于等于1天：医疗证明（请假当日病历或挂号单或医药费单据或检查单等）\n' +
    '\u3000\u3000  大于1天：医疗证明（病历及病假单等，住院的另需提供住院单或诊断证明书）',
  婚假: '结婚证（入职后的结婚注册登记日起12个月内一次性请休3天）',
  流产假: '医疗手术证明',
  产假: 'B超单、准生证',
}

/** The proof that a leave of this type needs afterwards; empty for a type that needs none. */
export const proofFor = (type: string) => (proofs[type] ? `${type}  ${proofs[type]}` : '')
