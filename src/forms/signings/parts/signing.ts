import type { commonOpeners, newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { tableQuery } from '../../../core/api/queries'
import { acceptedRows } from '../../../core/api/transport'
import { isSameValue } from '../../../core/utils/values'
import { during } from '../../../platform/dialogs'
import { textarea, group, hiddenKey, picker, terminal, text, type Form } from '../../engine'

/** What the signings (签约, qy) of distributors and sub-distributors share: all are rows of oa_qy. */

/** The firm's own man for the unit. His phone is looked up, and never stays on as that of the next one. */
export const representative = ({ openmCtr004 }: typeof commonOpeners | typeof newcommonOpeners) =>
  group('商务代表', {
    dep_station_name: picker(
      '商务代表',
      {
        opener: openmCtr004,
        args: () => ['swdb'],
        toValues: ([post], { dep_station_id: earlier, sw_tel }) => ({
          dep_station_id: post.dep_station_id,
          dep_station_name: post.dep_station_memo,
          sw_tel: earlier && !isSameValue(earlier, post.dep_station_id) ? '' : sw_tel,
        }),
      },
      { control: 'swdb' },
    ),
    dep_station_id: hiddenKey(),
    sw_tel: text('商务电话', { keyboard: 'tel' }),
  })

/** Fills in the phone of a representative who was just chosen, and gives the employee who holds his post. */
export async function lookUpPhone({ api, record }: Pick<Form, 'api' | 'record'>, changed: string) {
  if (changed !== 'dep_station_name') return
  const query = tableQuery('pub_employee_view', [['station_id', '=', record.dep_station_id, 'integer']])
  const outcome = await during('', () => api.newauth('listquery_url', query))
  const [holder] = acceptedRows(outcome)
  if (holder) record.sw_tel = holder.mobile_phone ?? ''
  return holder
}

type Choosing = Parameters<typeof terminal>[2]

/** Who is signed. */
export const unit = (kind: string, choosing: Choosing) =>
  group(kind, {
    ...terminal(`${kind}名称`, { unit_name: 'unit_name', unit_id: 'unit_id' }, choosing),
    unit_frdb: text('法定代表人'),
    unit_addr: textarea(`${kind}地址`),
    jx_area: textarea('经销区域'),
  })

export const subDistributor = (choosing?: Choosing) =>
  group('分销商', {
    ...unit('分销商', { control: 'fxs', ...choosing }),
    fee_pay_fs: textarea('奖励支付形式'),
  })

export const subDistributorChecks = [
  ['unit_name', '分销商名称不能为空！'],
  ['unit_frdb', '法定代表人不能为空！'],
  ['dep_station_id', '商务代表不能为空！'],
] as const
