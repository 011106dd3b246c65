import { textarea, date, text } from '../../engine'

/** Fields shared by the legacy and second-generation daily plans. */

export const jh_date = date('拜访日期', { required: '请填写拜访日期！', control: 'pfrqpicker' })

export const visit_object = text('拜访对象')
export const visit_goal = textarea('拜访目的')

export const titleOf = (applicant: string, day: string) => `${applicant}日拜访问计划(${day})`
