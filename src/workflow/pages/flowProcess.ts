import type { PageFamily } from '../../pages/family'
import SheetStepPage from '../stepPages/SheetStepPage.vue'

/** The page on which the user of a grid sheet takes a step. */
export default { 'jqworkflow/*': { component: SheetStepPage } } satisfies PageFamily
