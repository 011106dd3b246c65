import type { Row } from '../../core/api/answers'
import { joinTexts } from '../engine/definition'

/** Shared options of the period pickers for plans, goals and assessments. */
export const period = {
  title: '选择考核周期',
  text: ({ period_name }: Row) => joinTexts(period_name),
  note: ({ period_lx }: Row) => joinTexts(period_lx),
  required: '请选择考核周期！',
  callback: 'GetCurPubPeriodInfoCallBack',
}

export const workPeriod = { ...period, title: '选择工作期间', required: '请选择工作期间！' }
