import { inSets } from '../../pages/family'
import BudgetLines from '../parts/BudgetLines.vue'

/** The lines of a budget whose period and department are chosen on the page. */
export default inSets(() => ({ 'qelselect/*': { component: BudgetLines } }))
