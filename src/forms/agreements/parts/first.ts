import type { Row } from '../../../core/answers'
import { auth } from '../../../core/firstserver'
import { answerOf } from '../../../core/office'
import { during } from '../../../platform/dialogs'
import {
  area,
  firstFiling,
  group,
  kept,
  keptKey,
  takeUsersPosts,
  text,
  type Fields,
  type Form,
} from '../../engine'
import { chainDemands, hasPhoto, noRate, objectionOf } from './checks'
import { carried, partyB, payment, tradeTerms, unitB } from './fields'

/** The agreements of the first generation: the same record, behind the controller qysq (签约申请). */

type Agreement = Pick<Form, 'record' | 'key' | 'store' | 'isDirty'>

export const firstPartyB = { ...partyB, ...unitB({ first: true }) }

export const firstTerms = { ...tradeTerms, pay_fs: area('付款方式', { initial: payment, group: '约定' }) }

export const firstChain = {
  ...firstPartyB,
  client_qy_man: text('乙方代表人', { group: '乙方' }),
  ...group('折扣', {
    xs_zkl1: text('年销售折扣率', { keys: 'decimal' }),
    xs_zkl: text('销售折扣率', { keys: 'decimal' }),
  }),
  ...firstTerms,
}

/** The kinds of chain differ in the dates that they ask for, and in their order. */
export const firstChainChecks = (...dates: ('start_date' | 'end_date' | 'qy_rq')[]) =>
  [
    ...firstFiling,
    ...chainDemands('client_name', 'client_qy_man', ...dates, 'other_memo'),
    ['xs_zkl1', noRate],
  ] as const

/** This server wants empty texts where the other has numbers, and each date once more as it is shown. */
const besides = {
  xs_zkl: keptKey(),
  xs_zkl1: keptKey(),
  zx_xh: keptKey(),
  qy_status: keptKey(0),
  start_date_display: kept(''),
  end_date_display: kept(''),
  qy_rq_display: kept(''),
}

async function isComplete({ key, record }: Agreement) {
  const question = { in_oa_client_qy_id: key(), in_qy_class: record.qy_class }
  // A verdict comes without the usual flag; a request that has failed is no consent.
  const outcome = await auth('crmCommon/GetOAClientQYCheck', question, {
    accepts: (answer) => 'result' in Object(answer) || answer.isSucceed !== false,
  })
  const verdict = (await answerOf(outcome, { first: 'errorMsgTxt' })) as Row | undefined
  return !verdict || objectionOf(verdict.result, verdict.out_memo)
}

/** An agreement of one kind, whichever controller keeps it. */
export const firstAgreement = <F extends Fields>(kind: string, shown: F) => ({
  title: kind,
  key: 'oa_client_qy_id',
  removesFiles: 'Common/DelFile' as const,
  // What is shown stands first for its order, and last to take the place of what is only carried.
  fields: { ...shown, ...carried(kind), ...besides, ...shown },
  opened: takeUsersPosts,
  changed({ record }: Agreement, field: string) {
    if (`${field}_display` in besides) record[`${field}_display`] = record[field]
  },
  /** The server completes a new agreement, and gives it rows. */
  async saved(form: Agreement, wasNew: boolean) {
    if (wasNew && !form.isDirty()) await during('', form.store.read)
  },
  unsaved: '请保存基本信息！',
})

/** A 协议书 of one kind. The names of its controller's members end in `suffix`. */
export const firstContract = <F extends Fields>(kind: string, suffix: string, shown: F) => ({
  ...firstAgreement(kind, shown),
  controller: 'qysq',
  members: { load: `getdetail${suffix}`, add: `SaveMainInfo${suffix}`, update: `UpdateMainInfo${suffix}` },
  removesAll: true,
  async opened(form: Agreement) {
    // The server is asked for the flag of the applicant's department, though nothing on the page depends on it.
    void auth('crmCommon/GetISZJbyDepID', { dep_id: form.record.in_office_no }, { quiet: true })
    await takeUsersPosts(form)
  },
  before: { next: [hasPhoto, isComplete] },
})
