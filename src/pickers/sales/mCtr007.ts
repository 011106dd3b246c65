import { inSets } from '../../pages/family'
import StockPicker from '../parts/StockPicker.vue'

/** The stock batch for a line of a shipping request. */
export default inSets(() => ({ 'select/*': { component: StockPicker } }))
