import type { Row } from '../../../core/api/answers'
import { ofColumns, type Parameter, type TypeName } from '../../../core/api/procedures'
import { hidden, type Fields } from '../../engine'
import { carried } from './fields'

/** Every agreement (签约, qy) is a row of one table, and its column qy_class says of which kind. */

type Columns = Record<string, TypeName>

const columns: Columns = {
  client_id: 'integer',
  client_name: 'varchar',
  client_address: 'varchar',
  client_fr: 'varchar',
  client_jy_area: 'varchar',
  client_id1: 'integer',
  client_name1: 'varchar',
  client_address1: 'varchar',
  client_fr1: 'varchar',
  start_date: 'date',
  end_date: 'date',
  xs_zkl: 'integer',
  pay_rq: 'varchar',
  pay_rq_id: 'integer',
  pay_fs: 'varchar',
  client_qy_man: 'varchar',
  client_qy_man1: 'varchar',
  qy_rq: 'date',
  other_memo: 'varchar',
  bank_name: 'varchar',
  bank_no: 'varchar',
  tax_no: 'varchar',
  zx_xh: 'integer',
  xs_zkl1: 'integer',
}

const saving = (columns: Columns) => ({
  name: 'pro_oa_client_qy_edit',
  parameters: (record: Row): Parameter[] => [
    ['in_oa_client_qy_id', 'integer', record.buzPKID],
    ['in_qy_class', 'varchar', record.qy_class],
    ['in_dep_id', 'integer', record.employeeDeptID],
    ['in_dep_name', 'varchar', record.employeeDeptName],
    ['in_employee_no', 'varchar', record.employeeNO],
    ['in_employee_name', 'varchar', record.employeeName],
    ['in_dep_station_id', 'integer', record.employeeStationID],
    ['in_dep_station_name', 'varchar', record.employeeStationName],
    ...ofColumns(columns, record),
  ],
})

/** A 协议书 of one kind, which shows these fields in their order. */
export const contract = <F extends Fields>(kind: string, shown: F) => ({
  title: kind,
  table: 'oa_client_qy',
  procedure: saving(columns),
  // What is shown comes first, and wins over what is only carried.
  fields: { ...shown, ...carried(kind), ...shown },
  periods: [['start_date', 'end_date']] as const,
})

/** A 合作申请, whose record also names products. */
export const proposal = <F extends Fields>(kind: string, shown: F) => ({
  ...contract(kind, { ...shown, cp_ids: hidden(''), cp_names: hidden(''), ...shown }),
  procedure: saving({ ...columns, cp_ids: 'varchar', cp_names: 'varchar' }),
})
