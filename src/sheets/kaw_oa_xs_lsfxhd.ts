import {
  date,
  grid,
  InitStartEndDateCtrCurrentMonth as preset,
  number,
  read_only_after_save,
  required,
  sheet,
  text,
} from './engine'
import { chain, product } from './parts/activity'

/** Requests a distribution activity with a chain and its franchised stores. */
export default sheet({
  title: '连锁分销活动',
  table: 'oa_xs_lsfxhd',
  archive: 101,
  fields: {
    hzls_id_mc: chain(
      '连锁名称',
      'kaw_zdxz_selector',
      ({ unit_name, unit_class }) => ({ hzls_id_mc: unit_name, lslx_id_mc: unit_class ?? '' }),
      read_only_after_save,
    ),
    lslx_id_mc: text('连锁类型', { ...required, maxLength: 100, readonly: () => true }),
    jmdsl: number('加盟门店家数', { ...required, initial: 0 }),
    hdkssj: date('活动开始', { ...required, initial: preset.start }),
    hdjssj: date('活动结束', { ...required, initial: preset.end }),
  },
  lists: {
    lines: grid({
      title: '明细',
      table: 'oa_xs_lsfxhd_dtl',
      parent: 'oa_xs_lsfxhd_id',
      fields: { ...product('活动产品规格'), cxzc: text('促销政策') },
      lockedMessage: '您没有修改此数据的权限.',
    }),
  },
})
