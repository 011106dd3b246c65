import { serverFunction } from '../server/functions/function'
import type { Subject } from '../server/subject'

/** The departments that scan invoices. */
const allowed = new Set<unknown>(['浙江省区', '财务部'])

/** An invoice's code begins with its version and its kind. */
const invoiceCode = /^01,\d{2},/

/** Scanned invoices. */
export default {
  functions: {
    getiscwbydepid: serverFunction({ in_id: 'varchar' }, ({ in_id }, { tables }) => ({
      out_is: Number(allowed.has(tables.get('pub_dep', 'dep_id', in_id).dep_name)),
    })),
    /** Returns 1 for a new invoice, -1 for a known one and 0 for a code of another kind. */
    pro_cw_fp_save1: serverFunction(
      { in_fullcode: 'varchar', in_makeman_name: 'varchar' },
      (invoice, { tables }) => {
        if (!invoiceCode.test(invoice.in_fullcode)) return { out_result: 0 }
        if (tables.find('cw_fp', 'in_fullcode', invoice.in_fullcode)) return { out_result: -1 }
        tables.insert('cw_fp', 'cw_fp_id', invoice)
        return { out_result: 1 }
      },
    ),
  },
} satisfies Subject
