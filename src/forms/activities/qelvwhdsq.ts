/*
 * Builds the application form for a trial-drink activity by spreading the result of the shared
 * application builder and appending four groups after its fields, each with a quantity, a unit
 * price and an amount.
 */
import { group, requestForm } from '../engine'
import { isNamed } from './parts/costs'
import { application, figure, trialDrink } from './parts/store'

const form = application('oa_xs_vwhdsq', trialDrink, [isNamed])

/** 澄羽试饮活动申请: a trial-drink activity in one store. */
export default requestForm({
  ...form,
  title: '澄羽试饮活动申请',
  fields: {
    ...form.fields,
    ...group('试饮样品', { ssypsl: figure('数量'), ssypdj: figure('单价(元)'), ssypje: figure('金额(元)') }),
    ...group('口罩', { kzsl: figure('数量'), kzdj: figure('单价(元)'), kzje: figure('金额(元)') }),
    ...group('包扎袋', { bzdsl: figure('数量'), bzddj: figure('单价(元)'), bzdje: figure('金额(元)') }),
    ...group('人员', { rysl: figure('数量'), rydj: figure('单价(元)'), ryje: figure('金额(元)') }),
  },
})
