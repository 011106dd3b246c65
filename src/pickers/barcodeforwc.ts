import type { PickerFamily } from '../pages/family'
import InvoiceScanner from './InvoiceScanner.vue'

/** 发票扫码: the codes of paper invoices, each recorded as it is read. */
export default {
  folders: ['qelselect'],
  sets: ['views', 'views_wf2'],
  view: () => ({ component: InvoiceScanner }),
} satisfies PickerFamily
