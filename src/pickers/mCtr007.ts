import type { PickerFamily } from '../pages/family'
import StockPicker from './parts/StockPicker.vue'

/** The stock from which a line of a shipping request is sent. */
export default {
  folders: ['select'],
  sets: ['views', 'views_wf2'],
  view: () => ({ component: StockPicker }),
} satisfies PickerFamily
