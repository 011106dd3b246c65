/*
 * Describes the signing of a distributor, with its representative, agreed terms and products.
 * Which products are on offer depends on chosenPosts, a list that isn't saved: loading starts it
 * with the stored post, and a newly chosen representative adds another. The product picker depends
 * on that list and looks up its items by post.
 */
import { fetchLookup } from '../../core/api/lookups'
import {
  applicantButtons,
  textarea,
  date,
  group,
  requireRows,
  hidden,
  requestForm,
  text,
  type FormState,
} from '../engine'
import { lines, noLines } from './parts/lines'
import { lookUpPhone, representative, unit } from './parts/signing'

/** Lists the applicant's products and those of every representative chosen so far. */
async function products({ api, owner }: FormState) {
  // Blank posts, as on a record without a representative, and repeated ones are dropped. With an
  // own post of 7 and chosen posts '', 7 and 9, lookups are made for 7 and 9.
  const posts = new Set([owner.employeeStationID, ...(owner.chosenPosts as unknown[])].filter(Boolean))
  const lists = await Promise.all([...posts].map((post) => fetchLookup(api, 'GetCP', post)))
  // Keyed by value, so a product that several posts offer is listed once.
  return [...new Map(lists.flat().map((item) => [item.value, item])).values()]
}

/** 经销商签约: the firm signs a distributor. */
export default requestForm({
  title: '经销商签约',
  table: 'oa_qy',
  fields: {
    ...representative(),
    chosenPosts: hidden<unknown[]>([], { saved: false }),
    ...unit('经销商', { control: 'jxsmc' }),
    ...group('约定', {
      fee_pay_fs: textarea('回款约定'),
      cdhp_bl: text('承兑汇票比例'),
      qy_start_date: date('协议开始日期', { control: 'startpicker' }),
      qy_end_date: date('协议结束日期', { control: 'endpicker' }),
      ck_addr: textarea('商业仓储地址'),
      ck_shr: text('仓储收货人'),
    }),
  },
  columns: [
    'unit_id',
    'unit_name',
    'unit_frdb',
    'unit_addr',
    'jx_area',
    'fee_pay_fs',
    'cdhp_bl',
    'qy_start_date',
    'qy_end_date',
    'sw_tel',
    'ck_addr',
    'ck_shr',
    'dep_station_id',
    'dep_station_name',
  ],
  checks: [
    ['dep_station_id', '请填写商务代表！'],
    ['unit_frdb', '请填写法定代表人！'],
    ['unit_name', '请填写经销商！'],
    ['unit_addr', '请填写经销商地址！'],
    ['jx_area', '请填写经销区域！'],
    ['fee_pay_fs', '请填写回款约定！'],
    ['cdhp_bl', '请填写承兑汇票比例！'],
    ['ck_addr', '请填写商业仓储地址！'],
  ],
  periods: [['qy_start_date', 'qy_end_date']],
  lists: {
    chanplist: lines({ control: 'cppicker', items: products, dependsOn: ({ owner }) => owner.chosenPosts }),
  },
  onLoad: ({ record }) => (record.chosenPosts = [record.dep_station_id]),
  async onChange(form, field) {
    // Nothing is returned for other fields or when no employee was found, and the posts then stay
    // as they are.
    const holder = await lookUpPhone(form, field)
    if (holder) form.record.chosenPosts = [...form.record.chosenPosts, holder.station_id]
  },
  pages: {
    Apply: { buttons: applicantButtons, before: { next: requireRows('chanplist', noLines) } },
    Examine: { lock: 'always' },
  },
})
