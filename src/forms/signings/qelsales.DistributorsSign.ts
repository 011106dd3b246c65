import { applicantButtons, requireRows, requestForm } from '../engine'
import { lines, noLines } from './parts/lines'
import { lookUpPhone, representative, subDistributor, subDistributorChecks } from './parts/signing'

/** 分销商签约: the firm signs a sub-distributor. */
export default requestForm({
  title: '分销商签约',
  table: 'oa_qy',
  fields: { ...subDistributor(), ...representative() },
  columns: [
    'unit_id',
    'unit_name',
    'unit_frdb',
    'unit_addr',
    'jx_area',
    'fee_pay_fs',
    'dep_station_id',
    'dep_station_name',
    'sw_tel',
  ],
  checks: [['flow_title', '请示标题不能为空！'], ...subDistributorChecks],
  lists: { chanpinlist: lines() },
  onChange: lookUpPhone,
  before: { next: requireRows('chanpinlist', noLines) },
  saveControl: 'chanpinmingxibtn',
  pages: {
    DistributorsSign: { buttons: applicantButtons },
    DistributorsSignApprove: { lock: 'always' },
  },
})
