import { inSets } from '../../pages/family'
import InvoiceScanner from './InvoiceScanner.vue'

/** Invoice scanning (发票扫码): saves the code of each paper invoice as it is scanned. */
export default inSets(() => ({ 'qelselect/*': { component: InvoiceScanner } }))
