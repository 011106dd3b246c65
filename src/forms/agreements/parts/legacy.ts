import type { Row } from '../../../core/api/answers'
import { auth } from '../../../core/legacy/server'
import { answerOrAlert } from '../../../core/api/apiClient'
import { during } from '../../../platform/dialogs'
import {
  blocked,
  legacyHeaderChecksInNewWords,
  group,
  hidden,
  hiddenKey,
  takeUsersPosts,
  text,
  type Fields,
  type Form,
} from '../../engine'
import { chainRequiredChecks, requirePhoto, noRate, checkErrorOf } from './checks'
import { hiddenFields, negotiatedPayment, partyB, tradeTerms, unitB } from './fields'

/** The legacy agreements: the same record, behind the controller qysq (签约申请). */

type Agreement = Pick<Form, 'record' | 'key' | 'store' | 'isDirty'>

export const legacyPartyB = { ...partyB, ...unitB({ legacy: true }) }

export const legacyTerms = { ...tradeTerms, ...negotiatedPayment }

export const legacyChain = {
  ...legacyPartyB,
  client_qy_man: text('乙方代表人', { group: '乙方' }),
  ...group('折扣', {
    xs_zkl1: text('年销售折扣率', { keyboard: 'decimal' }),
    xs_zkl: text('销售折扣率', { keyboard: 'decimal' }),
  }),
  ...legacyTerms,
}

/** The chain agreements differ in which dates they require, and in what order. */
export const legacyChainChecks = (...dates: ('start_date' | 'end_date' | 'qy_rq')[]) =>
  [
    ...legacyHeaderChecksInNewWords,
    ...chainRequiredChecks('client_name', 'client_qy_man', ...dates, 'other_memo'),
    ['xs_zkl1', noRate],
  ] as const

/** The legacy server expects empty strings in place of zeros, and a display copy of each date. */
const legacyHiddenFields = {
  xs_zkl: hiddenKey(),
  xs_zkl1: hiddenKey(),
  zx_xh: hiddenKey(),
  qy_status: hiddenKey(0),
  start_date_display: hidden(''),
  end_date_display: hidden(''),
  qy_rq_display: hidden(''),
}

async function requireComplete({ key, record }: Agreement) {
  const request = { in_oa_client_qy_id: key(), in_qy_class: record.qy_class }
  // The result comes without the usual success flag; a failed request blocks the step.
  const outcome = await auth('crmCommon/GetOAClientQYCheck', request, {
    accepts: (answer) => 'result' in Object(answer) || answer.isSucceed !== false,
  })
  const verdict = (await answerOrAlert(outcome, { prefer: 'errorMsgTxt' })) as Row | undefined
  return verdict ? checkErrorOf(verdict.result, verdict.out_memo) : blocked
}

/** Requests the flag of the applicant's department, though nothing on the page depends on it. */
export const GetISZJ = ({ record }: Pick<Agreement, 'record'>) =>
  void auth('crmCommon/GetISZJbyDepID', { dep_id: record.in_office_no }, { quiet: true })

/** The base definition of a legacy agreement, independent of its controller. */
export const legacyAgreement = <F extends Fields>(kind: string, visibleFields: F) => ({
  title: kind,
  key: 'oa_client_qy_id',
  removesFiles: 'Common/DelFile' as const,
  // Spread twice: first to set the order, last to override the hidden fields.
  fields: { ...visibleFields, ...hiddenFields(kind), ...legacyHiddenFields, ...visibleFields },
  onLoad: takeUsersPosts,
  onChange({ record }: Agreement, field: string) {
    if (`${field}_display` in legacyHiddenFields) record[`${field}_display`] = record[field]
  },
  /** The server fills in a new agreement and creates its rows, so it is reloaded. */
  async onSaved(form: Agreement, wasNew: boolean) {
    if (wasNew && !form.isDirty()) await during('', form.store.read)
  },
  unsavedMessage: '请保存基本信息！',
})

/** A contract (协议书) of one kind. Its controller's member names end in `suffix`. */
export const legacyContract = <F extends Fields>(kind: string, suffix: string, visibleFields: F) => ({
  ...legacyAgreement(kind, visibleFields),
  controller: 'qysq',
  members: { load: `getdetail${suffix}`, add: `SaveMainInfo${suffix}`, update: `UpdateMainInfo${suffix}` },
  removesAll: true,
  async onLoad(form: Agreement) {
    GetISZJ(form)
    await takeUsersPosts(form)
  },
  before: { next: [requirePhoto, requireComplete] },
})
