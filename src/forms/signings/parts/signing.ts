import { ignoreLost } from '../../../core/api/networkErrors'
import { tableQuery } from '../../../core/api/queries'
import { acceptedRows, type Outcome } from '../../../core/api/transport'
import { confirmRetry } from '../../../core/auth/entrance'
import type { Page } from '../../../pages/pages'
import { during } from '../../../platform/dialogs'
import { textarea, employee, group, terminal, text, type Form } from '../../engine'

/** Shared by the signings (签约, qy) of distributors and sub-distributors, all stored in oa_qy. */

/** The firm's representative for the unit. */
export const representative = ({ legacy = false } = {}) =>
  group('商务代表', {
    ...employee(
      '商务代表',
      { dep_station_name: 'dep_station_memo', dep_station_id: 'dep_station_id' },
      { legacy, control: 'swdb' },
    ),
    sw_tel: text('商务电话', { keyboard: 'tel' }),
  })

/** Looks up a representative. What follows is stored with the signing, so a lost request can be repeated at once. */
export async function lookUp(page: Page, request: () => Promise<Outcome>): Promise<Outcome> {
  const outcome = await during('', () => ignoreLost(request))
  const isRepeated = outcome.is === 'lost' && (await confirmRetry(page, '没有取得商务代表的资料'))
  return isRepeated ? lookUp(page, request) : outcome
}

/** Fills in the phone number of a newly chosen representative, and returns the employee who holds that post. */
export async function lookUpPhone(
  { api, page, record }: Pick<Form, 'api' | 'page' | 'record'>,
  changed: string,
) {
  if (changed !== 'dep_station_name') return
  const query = tableQuery('pub_employee_view', [['station_id', '=', record.dep_station_id, 'integer']])
  const [holder] = acceptedRows(await lookUp(page, () => api.newauth('listquery_url', query)))
  if (holder?.mobile_phone) record.sw_tel = holder.mobile_phone
  return holder
}

type UnitOptions = Parameters<typeof terminal>[2]

/** The contracting party. */
export const unit = (kind: string, options: UnitOptions) =>
  group(kind, {
    ...terminal(`${kind}名称`, { unit_name: 'unit_name', unit_id: 'unit_id' }, options),
    unit_frdb: text('法定代表人'),
    unit_addr: textarea(`${kind}地址`),
    jx_area: textarea('经销区域'),
  })

export const subDistributor = (options?: UnitOptions) =>
  group('分销商', {
    ...unit('分销商', { control: 'fxs', ...options }),
    fee_pay_fs: textarea('奖励支付形式'),
  })

export const subDistributorChecks = [
  ['unit_name', '分销商名称不能为空！'],
  ['unit_frdb', '法定代表人不能为空！'],
  ['dep_station_id', '商务代表不能为空！'],
] as const
