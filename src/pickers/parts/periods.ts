import type { Row } from '../../core/answers'
import { words } from '../engine/definition'

/** How the periods read for which plans, goals and assessments are written. */
export const period = {
  title: '选择考核周期',
  text: ({ period_name }: Row) => words(period_name),
  note: ({ period_lx }: Row) => words(period_lx),
  missing: '请选择考核周期！',
  callback: 'GetCurPubPeriodInfoCallBack',
}

export const workPeriod = { ...period, title: '选择工作期间', missing: '请选择工作期间！' }
