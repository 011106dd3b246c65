/*
 * Supplies the parts that co-visit forms share: the group of ratings, the group of written
 * conclusions and the check on the times. The check brings both times to the same minute format
 * and then compares them as text.
 */
import type { Row } from '../../../core/api/answers'
import { formatDate } from '../../../core/utils/dates'
import { textOf } from '../../../core/utils/values'
import { textarea, choice, group } from '../../engine'

const rating = (label: string, control: string) =>
  choice(label, { control, items: ['非常好', '好', '待提高'] })

/** How the accompanied colleague has done. */
export const ratings = group('协访评价', {
  gr_xx: rating('个人形象', 'grxxpicker'),
  ly: rating('礼仪', 'lypicker'),
  yy_cl: rating('异议处理', 'yyclpicker'),
  kh_gx: rating('客户关系', 'khgxpicker'),
  cp_zs: rating('产品知识', 'cpzspicker'),
  sl_jq: rating('上量技巧', 'sljqpicker'),
})

export const conclusions = group('协访总结', {
  visit_assist_goal: textarea('协访目的'),
  find_question: textarea('发现问题'),
  better_way: textarea('改进计划'),
  assist_jg: textarea('协访成果'),
  assist_man_yj: textarea('协访人意见'),
})

/** Loaded and picked times have different formats, so normalise them before comparing. */
const minute = (time: unknown) => formatDate(textOf(time), 'yyyy-MM-dd hh:mm')

/**
 * Text order equals time order here because the format runs from year to minute at fixed width.
 * Equal minutes are not before each other, so 09:30 to 09:30 is in order.
 */
export const endsBeforeStart = ({ start_date, end_date }: Row) => minute(end_date) < minute(start_date)

/**
 * Returns the message for times in the wrong order and false otherwise, so a truthy result means a
 * failed check.
 */
export const inOrder = (record: Row) => endsBeforeStart(record) && '协访结束时间不能小于协访开始时间！'
