import { formatDate } from '../../core/utils/dates'
import { applicantButtons, textarea, hiddenKey, person, requestForm, display } from '../engine'

/** 建议采纳: an employee's suggestion is put up for adoption, which several approvers countersign. */
export default requestForm({
  title: '建议采纳',
  table: 'oa_suggest',
  fields: {
    oa_suggest_id: hiddenKey(0),
    ...person(
      '提报人',
      {
        tb_employee_name: 'employee_name',
        tb_employee_deptname: 'dep_name',
        tb_employee_stationname: 'dep_station_name',
      },
      { control: 'ryxm', required: '请选择相应提报人信息!' },
    ),
    tb_employee_deptname: display('提报人部门'),
    tb_employee_stationname: display('提报人岗位'),
    wd_memo: textarea('具体问题及机会', { required: '请录入具体问题及机会!' }),
    suggest_memo: textarea('相关建议', { required: '请录入相关建议!' }),
  },
  columns: [
    'oa_suggest_id',
    'wd_memo',
    'suggest_memo',
    'tb_employee_name',
    'tb_employee_deptname',
    'tb_employee_stationname',
  ],
  // The record is not reloaded after its first save, so the field would still be 0 at the second.
  extraColumns: ({ record }) => ({ oa_suggest_id: record.oa_suggest_id || record.buzPKID }),
  onChange({ record }, field) {
    if (field !== 'tb_employee_name') return
    const now = formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss')
    record.flow_title = `${record.tb_employee_name}的建议是否采纳审批表（${now})`
  },
  countersign: 'approvers',
  pages: {
    Apply: { buttons: applicantButtons },
    Examine: { title: '建议是否采纳审批表', lock: 'ended' },
    'views_wf2/Examine': { countersign: 'next' },
  },
})
