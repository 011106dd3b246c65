import { applicantButtons, headerChecks, hidden, hiddenKey, number, requestForm } from '../engine'
import { stockingChecks, stockingFields } from './parts/activities'
import { requirePhoto, requireComplete } from './parts/checks'

/** 铺货活动申请表: a terminal stocks its stores with the firm's goods, for a fee per store. */
export default requestForm({
  title: '铺货活动申请表',
  table: 'oa_client_qy',
  fields: {
    ...stockingFields(),
    xs_zkl: number('费用标准(元/家)', { initial: 0, group: '约定' }),
    qy_class: hidden('铺货活动申请表', { saved: false }),
    client_fr: hidden(''),
    client_id1: hiddenKey(0),
    client_name1: hidden(''),
    client_address1: hidden(''),
    client_fr1: hidden(''),
    client_qy_man1: hidden(''),
  },
  columns: [
    'client_id',
    'client_name',
    'client_address',
    'client_fr',
    'client_jy_area',
    'client_id1',
    'client_name1',
    'client_address1',
    'client_fr1',
    'start_date',
    'end_date',
    'pay_rq',
    'client_qy_man',
    'client_qy_man1',
    'qy_rq',
    'xs_zkl',
    'other_memo',
  ],
  checks: [...headerChecks, ...stockingChecks],
  periods: [['start_date', 'end_date']],
  unsavedMessage: '请保存基本信息！',
  before: { next: [requirePhoto, requireComplete] },
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: { lock: { record: 'ended', rows: ['ended', 'cameBack'], untilSaved: true } },
  },
})
