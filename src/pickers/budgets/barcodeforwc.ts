import { inSets } from '../../pages/family'
import InvoiceScanner from './InvoiceScanner.vue'

/** 发票扫码: the codes of paper invoices, each recorded as it is read. */
export default inSets(() => ({ 'qelselect/*': { component: InvoiceScanner } }))
