import {
  textarea,
  date,
  grid,
  InitStartEndDateCtrCurrentMonth as preset,
  isEmpty,
  qel_number,
  required,
  sheet,
  text,
} from './engine'
import { cus_hdsj_jc, product, unit } from './parts/activity'

/** Requests the payout of a chain's sales-incentive award, product by product. */
export default sheet({
  title: '门店动销奖兑现',
  table: 'oa_cw_mddxjdx',
  archive: 10202,
  fields: {
    ...unit('合作连锁'),
    hdkssj: date('活动开始', { initial: preset.start }),
    hdjssj: date('活动结束', { initial: preset.end }),
    hm: textarea('户名', { ...required, maxLength: 300 }),
    khh: textarea('开户行', { ...required, maxLength: 300 }),
    zh: text('账号', { ...required, keyboard: 'numeric' }),
    fpnr: textarea('发票内容', { ...required, maxLength: 300 }),
  },
  checks: [
    ...cus_hdsj_jc('hdkssj', 'hdjssj'),
    ['zh', '账号只能输入数字', (zh) => !isEmpty(zh) && Number.isNaN(Number.parseInt(String(zh)))],
  ],
  lists: {
    lines: grid({
      title: '动销',
      table: 'oa_cw_mddxjdx_dtl_dxjmx',
      parent: 'oa_cw_mddxjdx_id',
      fields: { ...product('产品规格'), dxj: qel_number('门店动销奖(元)') },
    }),
  },
})
