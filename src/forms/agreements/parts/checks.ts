import { rawType } from '../../../core/api/procedures'
import { rowsFrom } from '../../../core/api/queries'
import { textOf } from '../../../core/utils/values'
import { headerChecks, hasFiles, type Form } from '../../engine'

const required = {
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

const demanding =
  (messages: typeof required) =>
  <Name extends keyof typeof required>(...names: Name[]) =>
    names.map((name) => [name, messages[name]] as const)

/** The checks that these fields are filled, in this order. Chains have another word for who signs. */
export const requiredChecks = demanding(required)
export const chainDemands = demanding({ ...required, client_qy_man: '请填写乙方代表人名称!' })

const partyB = requiredChecks('client_name', 'client_address', 'client_fr', 'client_qy_man')

export const distributorDemands = [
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

export const distributorChecks = [...headerChecks, ...distributorDemands]

/** What is only proposed has not been signed yet. */
export const unsignedChecks = distributorChecks.filter(([name]) => name !== 'qy_rq')

export const subDistributorChecks = [
  ...headerChecks,
  ...partyB,
  ...requiredChecks('client_name1', 'client_address1', 'client_fr1', 'client_qy_man1'),
  ...requiredChecks('start_date', 'end_date', 'client_jy_area'),
]

/** All that is checked of an agreement with a chain, which demands these fields besides the chain's name. */
export const chainChecksOf = (...names: Parameters<typeof chainDemands>) => [
  ...headerChecks,
  ...chainDemands('client_name', ...names),
]

export const chainChecks = chainChecksOf('client_qy_man', 'start_date', 'end_date', 'other_memo')

export const noRate = '请填写年销售折扣率!'

/** A 0 that was typed is a rate; the one that the record began with is none. */
export const rated = [
  ['xs_zkl1', noRate],
  ['xs_zkl1', noRate, (rate: unknown) => rate === 0],
] as const

export const objectionOf = (result: unknown, reason: unknown) =>
  textOf(result) === '0' && (textOf(reason) || '协议没有通过检查')

/** The server says whether a request may go on; `keyName` is the parameter for its key. No verdict is no consent. */
export const passesCheck =
  (keyName: string) =>
  async ({ api, key, record }: Pick<Form, 'api' | 'key' | 'record'>) => {
    const verdicts = await rowsFrom(api, 'funclistquery_url', 'getoaclientqycheck', [
      [keyName, rawType('interger'), key()],
      // A record without a kind sends this parameter without a value.
      ['in_qy_class', 'varchar', record.qy_class],
    ])
    if (!verdicts) return true
    const [verdict] = verdicts
    if (!verdict) return '没有得到协议的检查结果，请稍后重试'
    return objectionOf(verdict.out_result, verdict.out_memo)
  }

export const isComplete = passesCheck('in_oa_client_qy_id')

export const hasPhoto = hasFiles('协议书照片未上传，请通过附件上传协议书照片！')
