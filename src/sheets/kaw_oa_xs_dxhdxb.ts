import { today } from '../core/utils/dates'
import {
  textarea,
  date,
  grid,
  InitStartEndDateCtrCurrentMonth as preset,
  number,
  qel_yesno_select,
  required,
  sheet,
  text,
} from './engine'
import { cus_hdsj_jc, product, unit } from './parts/activity'

/** Requests a sales promotion with a chain, together with a training of its stores (jzsdj). */
export default sheet({
  title: '动销活动',
  table: 'oa_xs_dxhdxb',
  archive: 101,
  fields: {
    ...unit('连锁名称', ({ unit_class }) => (unit_class ? { unit_class } : {})),
    unit_class: text('连锁类型', { ...required, maxLength: 100 }),
    zy_md: number('直营门店家数', { ...required, initial: 0 }),
    ...qel_yesno_select('jzsdjsfzc', '集中式店教是否专场', required),
    hd_kssj: date('活动开始', { initial: preset.start }),
    hd_jssj: date('活动结束', { initial: preset.end }),
    jzsdj_sj: date('集中式店教时间', { ...required, initial: today }),
    jzsdj_fy: number('集中式店教费用', required),
    jzsdj_xs: textarea('集中式店教形式', { ...required, maxLength: 300 }),
  },
  columns: [
    'unit_id_mc',
    'unit_id',
    'unit_class',
    'hd_kssj',
    'hd_jssj',
    'zy_md',
    'jzsdjsfzc_mc',
    'jzsdjsfzc',
    'jzsdj_sj',
    'jzsdj_xs',
    'jzsdj_fy',
  ],
  checks: cus_hdsj_jc('hd_kssj', 'hd_jssj'),
  lists: {
    lines: grid({
      title: '活动',
      // "dlt" is the server's spelling.
      table: 'oa_xs_dxhdxb_dlt_dxhgzc',
      parent: 'oa_xs_dxhdxb_id',
      fields: { ...product('产品规格'), hdzc: text('活动政策') },
    }),
  },
})
