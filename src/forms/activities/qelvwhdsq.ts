import { group, number, requestForm } from '../engine'
import { isNamed } from './parts/costs'
import { application, trialDrink } from './parts/store'

const form = application('oa_xs_vwhdsq', trialDrink, { lineChecks: [isNamed] })

/** 澄羽试饮活动申请: a trial-drink activity in one store. */
export default requestForm({
  ...form,
  title: '澄羽试饮活动申请',
  fields: {
    ...form.fields,
    ...group('试饮样品', { ssypsl: number('数量'), ssypdj: number('单价(元)'), ssypje: number('金额(元)') }),
    ...group('口罩', { kzsl: number('数量'), kzdj: number('单价(元)'), kzje: number('金额(元)') }),
    ...group('包扎袋', { bzdsl: number('数量'), bzddj: number('单价(元)'), bzdje: number('金额(元)') }),
    ...group('人员', { rysl: number('数量'), rydj: number('单价(元)'), ryje: number('金额(元)') }),
  },
})
