import { inSets } from '../../pages/family'
import StockPicker from '../parts/StockPicker.vue'

/** The stock from which a line of a shipping request is sent. */
export default inSets(() => ({ 'select/*': { component: StockPicker } }))
