import type { Row } from '../../../core/api/answers'
import { ofColumns, type Parameter, type TypeName } from '../../../core/api/procedures'
import { hidden, type Fields } from '../../engine'
import { chain, hiddenFields } from './fields'

/** All agreements (签约, qy) share one table; the column qy_class holds the kind. */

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

const saveProcedure = (columns: Columns) => ({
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

/** A contract (协议书) of one kind. */
export const contract = <F extends Fields>(kind: string, visibleFields: F) => ({
  title: kind,
  table: 'oa_client_qy',
  procedure: saveProcedure(columns),
  // Spread twice: first to set the order, last to override the hidden fields.
  fields: { ...visibleFields, ...hiddenFields(kind), ...visibleFields },
  periods: [['start_date', 'end_date']] as const,
})

/** A cooperation proposal (合作申请), whose record also lists products. */
export const proposal = <F extends Fields>(kind: string, visibleFields: F) => ({
  ...contract(kind, { ...visibleFields, cp_ids: hidden(''), cp_names: hidden(''), ...visibleFields }),
  procedure: saveProcedure({ ...columns, cp_ids: 'varchar', cp_names: 'varchar' }),
})

/** A proposal to a chain names no products, whatever its record holds. */
export const chainProposal = (kind: string) =>
  proposal(kind, {
    ...chain,
    cp_ids: hidden('', { saved: false }),
    cp_names: hidden('', { saved: false }),
  })
