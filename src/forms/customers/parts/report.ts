import type { Row } from '../../../core/answers'
import { ofColumns, type TypeName } from '../../../core/procedures'

/** A report on new business at a terminal. It needs no approval: its applicant sends it to himself, and so ends it. */
export const ownReport = (table: string, columns: Record<string, TypeName>) =>
  ({
    table,
    procedure: {
      name: `pro_${table}_edit`,
      parameters: (record: Row) =>
        [
          [`in_${table}_id`, 'integer', record.buzPKID],
          ['in_dep_station_id', 'integer', record.employeeStationID],
          ['in_dep_station_memo', 'varchar', record.employeeStationName],
          ['in_dep_id', 'integer', record.employeeDeptID],
          ['in_dep_name', 'varchar', record.employeeDeptName],
          ...ofColumns({ unit_id: 'integer', unit_name: 'varchar', ...columns }, record),
          ['in_employee_id', 'integer', record.employeeID],
          ['in_employee_name', 'varchar', record.employeeName],
          ['in_employee_no', 'varchar', record.employeeNO],
        ] as const,
    },
    messages: { saved: 'alert', refused: 'errorMsgTxt' },
    next: { to: 'applicant', label: '提交' },
    savesBefore: ['next'],
    lock: 'ended',
  }) as const

export const visited = { control: 'zdmc', opener: 'openmCtr048', noKey: 0 } as const

export const withoutTerminal = ['unit_name', '请选择核心终端名称！'] as const

export const withoutPicture = '请上传确认图片！！'
