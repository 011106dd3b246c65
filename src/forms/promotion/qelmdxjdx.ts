import { divide } from '../../core/utils/money'
import { date, headerChecks, group, number, requestForm, text } from '../engine'
import { growthOf } from '../parts/growth'
import { awarded, awardedChecks, feesOf, calculated } from './parts/award'
import { growsTooLittle } from './parts/awardRules'

/** 门店动销奖兑现: a store's sell-through award is paid to its account. */
export default requestForm({
  title: '门店动销奖兑现',
  table: 'oa_cw_mddxjdx',
  sets: ['views'],
  fields: {
    ...awarded(''),
    hdkssj: date('活动开始', { control: 'startdatepicker' }),
    hdjssj: date('活动结束', { control: 'enddatepicker' }),
    ...group('动销', {
      sydxl: number('上月动销量'),
      bydxl: number('本月动销量'),
      zzl: calculated('环比增长率', '%', { from: ['sydxl', 'bydxl'], value: growthOf }),
      dhdxl: text('单盒动销量', { keyboard: 'decimal' }),
      lhysdxl: text('两盒以上动销量', { keyboard: 'decimal' }),
      dxbs: number('动销笔数'),
      kdl: calculated('客单量', '', { from: ['bydxl', 'dxbs'], value: divide }),
      dxl: text('动销量', { keyboard: 'decimal' }),
    }),
    ...group('付款', {
      mddxj: number('动销奖(元)'),
      hm: text('户名'),
      khh: text('开户行'),
      zh: text('账号', { keyboard: 'numeric' }),
      fpnr: text('发票内容'),
    }),
  },
  columns: [
    'cp_id',
    'cp_name',
    'unit_id',
    'unit_name',
    'hdkssj',
    'hdjssj',
    'sydxl',
    'bydxl',
    'zzl',
    'dhdxl',
    'lhysdxl',
    'dxbs',
    'kdl',
    'mddxj',
    'hm',
    'khh',
    'zh',
    'fpnr',
    'dxl',
  ],
  periods: [['hdkssj', 'hdjssj']],
  checks: [
    ...headerChecks,
    ...awardedChecks,
    ['hdkssj', '开始时间不能为空，请选择!'],
    ['hdjssj', '结束时间不能为空，请选择!'],
    ['mddxj', '门店动销奖费用不能为空，请填写!'],
    ({ zzl, sydxl, bydxl, employeeDeptName }) => growsTooLittle(zzl, sydxl, bydxl, employeeDeptName),
  ],
  lists: { tjlist: feesOf('oa_cw_mddxjdx') },
  lock: { rows: 'submitted', untilSaved: true },
  pages: { Apply: {}, Examine: {} },
})
