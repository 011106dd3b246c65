import { requestForm } from '../engine'
import { hosting, parties, terms } from './parts/hosting'

/** 取消托管申请: ends a handover of duties. It has no link to the original, and repeats its employees and period. */
export default requestForm({
  ...hosting,
  title: '取消托管申请',
  fields: { ...parties, ...terms },
  extraColumns: () => ({ tgbz: -1 }),
  checks: [...hosting.checks, ['tg_date', '请选择托管周期!']],
})
