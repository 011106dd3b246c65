import { textarea, group, number, person, requestForm } from '../engine'
import { figure, growth, linesLocked, trialWriteOff } from './parts/store'

const form = trialWriteOff('oa_xs_vwdxhdhx')
const { zysx, ...storeFields } = form.fields

/** 澄羽大型试饮活动核销: the write-off of a large trial drink, which also reports the figures of the chain (连锁). */
export default requestForm({
  ...form,
  title: '澄羽大型试饮活动核销',
  fields: {
    ...storeFields,
    ...group('连锁数据', {
      zmdsl: figure('总门店数量'),
      lsqrdxl: number('活动前日均动销量'),
      lsmbdxl: number('活动日目标动销量'),
      lszzl: growth('lsqrdxl', 'lsmbdxl'),
    }),
    ...group('核销说明', {
      ...person('核销人', { hxr: 'employee_name', hxr_id: 'employee_id' }, { control: 'ryxm' }),
      memo: textarea('备注'),
      zysx,
    }),
  },
  // The server expects a number in place of a rate without figures. A stored record keeps what it has.
  beforeSave({ isNew, record }) {
    if (!isNew.value) return
    record.zzl ||= 0
    record.lszzl ||= 0
  },
  pages: { Apply: {}, Examine: linesLocked },
})
