import { multiply } from '../../../core/utils/money'
import { date, number, text } from '../../engine'

/** Shared by the product launch request and its write-off. */

export const meeting = {
  hdmc: text('活动名称'),
  hddd: text('活动地点'),
  hdsj: date('活动时间', { control: 'hdsjdatepicker' }),
}

export const meetingChecks = [
  ['hdmc', '请填写活动名称'],
  ['hdsj', '请填写活动时间'],
] as const

export const fee = {
  fyxm: text('费用项目'),
  mc: text('名称'),
  dj: number('单价(元)'),
  sl: number('数量'),
}

/** The amount of a cost line: quantity (sl) times unit price (dj). */
export const lineAmount = { from: ['sl', 'dj'], value: multiply }

export const feeChecks = [
  ['fyxm', '请填写费用项目'],
  ['dj', '请填写单价'],
  ['sl', '请填写数量'],
] as const

export const launch = {
  unsavedMessage: '请先保存基本信息！',
  lock: { files: 'never', untilSaved: true },
  pages: { Apply: {}, Examine: {} },
} as const
