import type { TypeName } from '../../../core/api/procedures'
import { hidden, type Fields, type Form } from '../../engine'
import { cameBack, type Locks } from '../../engine/lock'
import { chainChecks, requireComplete } from './checks'
import { chain, hiddenFields } from './fields'

/** All agreements (签约, qy) share one table; the column qy_class holds the kind. */

const columns: Record<string, TypeName> = {
  oa_client_qy_id: 'integer',
  qy_class: 'varchar',
  dep_id: 'integer',
  dep_name: 'varchar',
  employee_no: 'varchar',
  employee_name: 'varchar',
  dep_station_id: 'integer',
  dep_station_name: 'varchar',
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

const name = 'pro_oa_client_qy_edit'

/** A contract (协议书) of one kind. */
export const contract = <F extends Fields>(kind: string, visibleFields: F) => ({
  title: kind,
  table: 'oa_client_qy',
  procedure: { name, columns },
  // Spread twice: first to set the order, last to override the hidden fields.
  fields: { ...visibleFields, ...hiddenFields(kind), ...visibleFields },
  periods: [['start_date', 'end_date']] as const,
  /** The discount rates are integers and begin as 0, so an emptied one becomes 0 again. */
  beforeSave({ record, formState }: Pick<Form, 'record' | 'formState'>) {
    for (const rate of ['xs_zkl', 'xs_zkl1'])
      if (record[rate] === '' && formState.isChanged(rate)) record[rate] = 0
  },
})

/** A cooperation proposal (合作申请), whose record also lists products. */
export const proposal = <F extends Fields>(kind: string, visibleFields: F) => ({
  ...contract(kind, { ...visibleFields, cp_ids: hidden(''), cp_names: hidden(''), ...visibleFields }),
  procedure: { name, columns: { ...columns, cp_ids: 'varchar', cp_names: 'varchar' } as typeof columns },
})

/** Rows and files are closed when the request is back with its applicant. A save opens them, even after the end. */
export const openedBySave: Locks = {
  rows: (state) => !state.wasSaved && cameBack(state),
}

/** A proposal to a chain. It names no products, whatever its record holds. */
export const chainProposal = (kind: string) => ({
  ...proposal(kind, {
    ...chain,
    cp_ids: hidden('', { saved: false }),
    cp_names: hidden('', { saved: false }),
  }),
  checks: chainChecks,
  before: { next: requireComplete },
  pages: { Apply: {}, Examine: { lock: { rows: 'submitted' } } } as const,
})
