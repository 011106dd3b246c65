import { requestForm } from '../engine'
import { hosting, parties, terms } from './parts/hosting'

/** 取消托管申请: ends a hosting. It holds no key of that hosting, and repeats its employees and period. */
export default requestForm({
  ...hosting,
  title: '取消托管申请',
  fields: { ...parties, ...terms },
  extraColumns: () => ({ tgbz: -1 }),
  checks: [...hosting.checks, ['tg_date', '请选择托管周期!']],
})
