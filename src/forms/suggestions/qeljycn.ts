import { formatDate } from '../../core/dates'
import { area, keptKey, person, requestForm, shown } from '../engine'

/** 建议采纳: an employee's suggestion is put up for adoption, which several approvers countersign. */
export default requestForm({
  title: '建议采纳',
  table: 'oa_suggest',
  fields: {
    oa_suggest_id: keptKey(0),
    ...person(
      '提报人',
      {
        tb_employee_name: 'employee_name',
        tb_employee_deptname: 'dep_name',
        tb_employee_stationname: 'dep_station_name',
      },
      { control: 'ryxm', missing: '请选择相应提报人信息!' },
    ),
    tb_employee_deptname: shown('提报人部门'),
    tb_employee_stationname: shown('提报人岗位'),
    wd_memo: area('具体问题及机会', { missing: '请录入具体问题及机会!' }),
    suggest_memo: area('相关建议', { missing: '请录入相关建议!' }),
  },
  columns: [
    'oa_suggest_id',
    'wd_memo',
    'suggest_memo',
    'tb_employee_name',
    'tb_employee_deptname',
    'tb_employee_stationname',
  ],
  // The record is not read after its first save, so the field alone would still be 0 at the second.
  adds: ({ record }) => ({ oa_suggest_id: record.oa_suggest_id || record.buzPKID }),
  changed({ record }, field) {
    if (field !== 'tb_employee_name') return
    const now = formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss')
    record.flow_title = `${record.tb_employee_name}的建议是否采纳审批表（${now})`
  },
  countersign: 'approvers',
  pages: {
    Apply: { buttons: ['next', 'Dis', 'term', 'Del'] },
    Examine: { title: '建议是否采纳审批表', silent: ['back'], lock: 'ended' },
    'views_wf2/Examine': { countersign: 'next' },
  },
})
