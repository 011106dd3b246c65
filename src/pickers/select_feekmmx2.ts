import type { PickerFamily } from '../pages/family'
import BudgetLines from './parts/BudgetLines.vue'

/** The lines of a budget whose period and department are chosen on the page. */
export default {
  folders: ['qelselect'],
  sets: ['views', 'views_wf2'],
  view: () => ({ component: BudgetLines }),
} satisfies PickerFamily
