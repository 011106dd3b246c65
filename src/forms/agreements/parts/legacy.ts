import type { Row } from '../../../core/api/answers'
import { auth } from '../../../core/legacy/server'
import { answerOf } from '../../../core/api/apiClient'
import { during } from '../../../platform/dialogs'
import {
  textarea,
  legacyHeaderChecksAlt,
  group,
  hidden,
  hiddenKey,
  takeUsersPosts,
  text,
  type Fields,
  type Form,
} from '../../engine'
import { chainDemands, hasPhoto, noRate, objectionOf } from './checks'
import { carried, partyB, payment, tradeTerms, unitB } from './fields'

/** The agreements of the first generation: the same record, behind the controller qysq (签约申请). */

type Agreement = Pick<Form, 'record' | 'key' | 'store' | 'isDirty'>

export const legacyPartyB = { ...partyB, ...unitB({ legacy: true }) }

export const legacyTerms = {
  ...tradeTerms,
  pay_fs: textarea('付款方式', { initial: payment, group: '约定' }),
}

export const legacyChain = {
  ...legacyPartyB,
  client_qy_man: text('乙方代表人', { group: '乙方' }),
  ...group('折扣', {
    xs_zkl1: text('年销售折扣率', { keyboard: 'decimal' }),
    xs_zkl: text('销售折扣率', { keyboard: 'decimal' }),
  }),
  ...legacyTerms,
}

/** The kinds of chain differ in the dates that they ask for, and in their order. */
export const legacyChainChecks = (...dates: ('start_date' | 'end_date' | 'qy_rq')[]) =>
  [
    ...legacyHeaderChecksAlt,
    ...chainDemands('client_name', 'client_qy_man', ...dates, 'other_memo'),
    ['xs_zkl1', noRate],
  ] as const

/** This server wants empty texts where the other has numbers, and each date once more as it is shown. */
const besides = {
  xs_zkl: hiddenKey(),
  xs_zkl1: hiddenKey(),
  zx_xh: hiddenKey(),
  qy_status: hiddenKey(0),
  start_date_display: hidden(''),
  end_date_display: hidden(''),
  qy_rq_display: hidden(''),
}

async function isComplete({ key, record }: Agreement) {
  const question = { in_oa_client_qy_id: key(), in_qy_class: record.qy_class }
  // A verdict comes without the usual flag; a request that has failed is no consent.
  const outcome = await auth('crmCommon/GetOAClientQYCheck', question, {
    accepts: (answer) => 'result' in Object(answer) || answer.isSucceed !== false,
  })
  const verdict = (await answerOf(outcome, { prefer: 'errorMsgTxt' })) as Row | undefined
  return !verdict || objectionOf(verdict.result, verdict.out_memo)
}

/** An agreement of one kind, whichever controller keeps it. */
export const legacyAgreement = <F extends Fields>(kind: string, shown: F) => ({
  title: kind,
  key: 'oa_client_qy_id',
  removesFiles: 'Common/DelFile' as const,
  // What is shown stands first for its order, and last to take the place of what is only carried.
  fields: { ...shown, ...carried(kind), ...besides, ...shown },
  onLoad: takeUsersPosts,
  onChange({ record }: Agreement, field: string) {
    if (`${field}_display` in besides) record[`${field}_display`] = record[field]
  },
  /** The server completes a new agreement, and gives it rows. */
  async onSaved(form: Agreement, wasNew: boolean) {
    if (wasNew && !form.isDirty()) await during('', form.store.read)
  },
  unsavedMessage: '请保存基本信息！',
})

/** A 协议书 of one kind. The names of its controller's members end in `suffix`. */
export const legacyContract = <F extends Fields>(kind: string, suffix: string, shown: F) => ({
  ...legacyAgreement(kind, shown),
  controller: 'qysq',
  members: { load: `getdetail${suffix}`, add: `SaveMainInfo${suffix}`, update: `UpdateMainInfo${suffix}` },
  removesAll: true,
  async onLoad(form: Agreement) {
    // The server is asked for the flag of the applicant's department, though nothing on the page depends on it.
    void auth('crmCommon/GetISZJbyDepID', { dep_id: form.record.in_office_no }, { quiet: true })
    await takeUsersPosts(form)
  },
  before: { next: [hasPhoto, isComplete] },
})
