import type { TypeName } from '../../core/api/procedures'

/** Options for a report that needs no approval: the applicant submits it to themselves, which ends it. */
export const ownReport = (table: string, columns: Record<string, TypeName>, name = `pro_${table}_edit`) =>
  ({
    table,
    procedure: {
      name,
      columns: {
        [`${table}_id`]: 'integer',
        dep_station_id: 'integer',
        dep_station_memo: 'varchar',
        dep_id: 'integer',
        dep_name: 'varchar',
        ...columns,
        employee_id: 'integer',
        employee_name: 'varchar',
        employee_no: 'varchar',
      },
    },
    messages: { saved: 'alert', refused: 'errorMsgTxt' },
    next: { to: 'applicant', label: '提交' },
    alwaysSaveBefore: ['next'],
    lock: 'ended',
  }) as const
