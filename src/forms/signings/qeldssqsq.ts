/*
 * Declares a request form with the seller, the web shop, the supplier, a period and the products
 * concerned. The products come from a picker that allows several and end up in two columns, one
 * for ids and one for names.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { date, headerChecks, hidden, picker, requestForm, text } from '../engine'

/** 电商授权申请: somebody is to be allowed to sell the firm's products in a web shop. */
export default requestForm({
  title: '电商授权申请',
  table: 'oa_ecommerce_authorization',
  fields: {
    authorized_person: text('被授权人', { required: '请填写被授权人!' }),
    web_name: text('网站名称', { required: '请填写网站名称!' }),
    domain_name: text('网站域名', { required: '请选择网站域名!' }),
    supply_company: text('供货公司', { required: '请填写供货公司!' }),
    supply_ways: text('供货方式', { required: '请填写供货方式!' }),
    authorization_start_date: date('授权开始日期', {
      required: '请选择授权开始日期!',
      control: 'startdatepicker',
    }),
    authorization_end_date: date('授权结束日期', {
      required: '请选择授权结束日期!',
      control: 'enddateqpicker',
    }),
    cooperate_cp_id: hidden(''),
    cooperate_cp: picker(
      '授权产品',
      {
        opener: newcommonOpeners.openmCtr002,
        args: () => [undefined, 'cptym', 1],
        multiple: true,
        // Both strings are joined from the same array, so the positions match: ids 1 and 2 give
        // '1,2', with the names in that order. The ids sit in a hidden field, so emptyValues has
        // to name them for blanking.
        toValues: (products) => ({
          cooperate_cp_id: products.map(({ cp_id }) => cp_id).join(','),
          cooperate_cp: products.map(({ cp_mc }) => cp_mc).join(','),
        }),
      },
      { control: 'cpxz', emptyValues: { cooperate_cp_id: '' } },
    ),
  },
  columns: [
    'authorized_person',
    'authorization_start_date',
    'authorization_end_date',
    'web_name',
    'domain_name',
    'supply_company',
    'supply_ways',
    'cooperate_cp_id',
    'cooperate_cp',
  ],
  checks: headerChecks,
  periods: [['authorization_start_date', 'authorization_end_date']],
  pages: { Apply: {}, Examine: { lock: { files: 'ended' } } },
})
