import { text } from '../../engine'

/** The headcount that a department states in a staffing request. */
export const headcount = {
  sum_man_num: text('总编制', { keyboard: 'numeric' }),
  on_guard_num: text('在岗人数', { keyboard: 'numeric' }),
  lack_num: text('缺编人数', { keyboard: 'numeric' }),
}

/** A position to be filled. Both servers spell its pay grade `statioin_zd`. */
export const vacancy = {
  station_name: text('岗位'),
  statioin_zd: text('工资职等'),
  need_num: text('需求人数', { keyboard: 'numeric' }),
}

export const recruit_num = text('招聘人数', { keyboard: 'numeric' })
