import { date, flag, quantity, type Columns } from '../engine'

/** Columns of a distributor whose sales flow data (流向) are collected. */
export const collectionColumns: Columns = {
  comp_name: '商业公司',
  fcompid: '公司编码',
  sq: '区域',
  employee_name: '负责人',
  lxr_comp: '联系人',
  tel_comp: '电话',
  last_sales_date: date('最近销售'),
  last_start_date: date('最近启动'),
  noupday: quantity('未上传天数', { tone: (days) => (Number(days) > 0 ? 'bad' : undefined) }),
  is_complete: flag('状态', '结束', '未结束'),
  beizhu: '备注',
}
