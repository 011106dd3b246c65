/*
 * Extends the shared cooperation form with a bank account and a cash-out stage. One test of the
 * payment method decides both whether the account fields are shown and whether their values are
 * kept, so a hidden account never stays filled after a load or a change of method.
 */
import type { Row } from '../../core/api/answers'
import { choice, group, requestForm, text, type Form } from '../engine'
import { cooperation, cooperationFields } from './parts/display'

const isTransfer = ({ zffs }: Row) => zffs === '对公打款'

/** Only a bank transfer needs an account. */
function dropUnusedAccount({ record }: Pick<Form, 'record'>) {
  if (!isTransfer(record)) Object.assign(record, { khh: '', khmc: '', khzh: '' })
}

/** 陈列及物料展示合作费用兑现: cashes out the fee of a display cooperation, whose terms are entered again. */
export default requestForm({
  ...cooperation('oa_xs_wlzshzdx'),
  title: '陈列及物料展示合作费用兑现',
  fields: {
    ...cooperationFields,
    ...group('费用', {
      khh: text('开户银行名称', { visible: isTransfer, required: '请填写开户银行名称!' }),
      khmc: text('开户名', { visible: isTransfer, required: '请填写开户名!' }),
      khzh: text('银行帐号', { visible: isTransfer, required: '请填写银行帐号!', keyboard: 'numeric' }),
      dxjd: choice('兑现阶段', {
        items: ['首次', '第二次'],
        control: 'dxpicker',
        required: '请填写兑现阶段',
      }),
    }),
  },
  columns: [
    'zdmc',
    'dz',
    'hzzq',
    'hzzq_js',
    'jhqd',
    'hzmdsl',
    'mjmdfy',
    'je',
    'zffs',
    'dxjd',
    'khmc',
    'khh',
    'khzh',
    'zdid',
  ],
  onLoad: dropUnusedAccount,
  // Switching `zffs` from a transfer to a discount blanks all three account values; a change to
  // any other field leaves them alone.
  derive: (form, field) => field === 'zffs' && dropUnusedAccount(form),
})
