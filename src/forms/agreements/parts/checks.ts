import type { Row } from '../../../core/api/answers'
import { rawType } from '../../../core/api/procedures'
import { rowsFrom } from '../../../core/api/queries'
import { textOf } from '../../../core/utils/values'
import { blocked, headerChecks, requireFiles, type Form } from '../../engine'

const requiredMessages = {
  client_name: '请填写乙方单位名称!',
  client_address: '请填写乙方住所地!',
  client_fr: '请填写法人名称!',
  client_qy_man: '请填写乙方授权代表名称!',
  client_name1: '请填写丙方单位名称!',
  client_address1: '请填写丙方住所地!',
  client_fr1: '请填写丙方法人名称!',
  client_qy_man1: '请填写丙方授权代表名称!',
  start_date: '请填写协议开始周期!',
  end_date: '请填写协议结束周期!',
  qy_rq: '请填写协议签约日期!',
  pay_rq: '请填写付款日期!',
  client_jy_area: '请填写经销区域!',
  other_memo: '请填写其它约定!',
  tax_no: '请填写税号!',
  bank_name: '请填写开户银行!',
  bank_no: '请填写帐号!',
}

const requiredChecksWith =
  (messages: typeof requiredMessages) =>
  <Name extends keyof typeof requiredMessages>(...names: Name[]) =>
    names.map((name) => [name, messages[name]] as const)

/** Required checks for the named fields, in that order. Chains use another label for the signer. */
export const requiredChecks = requiredChecksWith(requiredMessages)
export const chainRequiredChecks = requiredChecksWith({
  ...requiredMessages,
  client_qy_man: '请填写乙方代表人名称!',
})

const partyB = requiredChecks('client_name', 'client_address', 'client_fr', 'client_qy_man')

export const distributorRequiredChecks = [
  ...partyB,
  ...requiredChecks(
    'start_date',
    'end_date',
    'pay_rq',
    'qy_rq',
    'client_jy_area',
    'tax_no',
    'bank_name',
    'bank_no',
  ),
]

export const distributorChecks = [...headerChecks, ...distributorRequiredChecks]

/** A proposal has no signing date yet. */
export const unsignedChecks = distributorChecks.filter(([name]) => name !== 'qy_rq')

export const subDistributorChecks = [
  ...headerChecks,
  ...partyB,
  ...requiredChecks('client_name1', 'client_address1', 'client_fr1', 'client_qy_man1'),
  ...requiredChecks('start_date', 'end_date', 'client_jy_area'),
]

/** The checks of an agreement with a chain: the header, the chain's name and the named fields. */
export const chainChecksOf = (...names: Parameters<typeof chainRequiredChecks>) => [
  ...headerChecks,
  ...chainRequiredChecks('client_name', ...names),
]

export const chainChecks = chainChecksOf('client_qy_man', 'start_date', 'end_date', 'other_memo')

export const noRate = '请填写年销售折扣率!'

/** A rate of 0 is valid once typed or stored; only the initial number 0 counts as empty. */
export const rateChecks = [
  ['xs_zkl1', noRate],
  ['xs_zkl1', noRate, (rate: unknown, { buzPKID }: Row) => rate === 0 && !buzPKID],
] as const

export const checkErrorOf = (result: unknown, reason: unknown) =>
  textOf(result) === '0' && (textOf(reason) || '协议没有通过检查')

/** A server-side check before submitting; `keyName` is its key parameter. A missing result blocks the step. */
export const requireServerCheck =
  (keyName: string) =>
  async ({ api, key, record }: Pick<Form, 'api' | 'key' | 'record'>) => {
    const verdicts = await rowsFrom(api, 'funclistquery_url', 'getoaclientqycheck', [
      [keyName, rawType('interger'), key()],
      // A record without a kind sends this parameter without a value.
      ['in_qy_class', 'varchar', record.qy_class],
    ])
    if (!verdicts) return blocked
    const [verdict] = verdicts
    if (!verdict) return '没有得到协议的检查结果，请稍后重试'
    return checkErrorOf(verdict.out_result, verdict.out_memo)
  }

export const requireComplete = requireServerCheck('in_oa_client_qy_id')

export const requirePhoto = requireFiles('协议书照片未上传，请通过附件上传协议书照片！')
