import { textarea, date, text } from '../../engine'

/** What the daily plans of both generations are made of. */

export const jh_date = date('拜访日期', { required: '请填写拜访日期！', control: 'pfrqpicker' })

export const visit_object = text('拜访对象')
export const visit_goal = textarea('拜访目的')

/** A plan is called after its applicant and its day. */
export const titleOf = (applicant: string, day: string) => `${applicant}日拜访问计划(${day})`
