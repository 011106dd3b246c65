import type { PageFamily } from '../../pages/family'
import GridEmployees from '../parts/GridEmployees.vue'

/** One employee, for a grid sheet. */
export default { 'jqselector/*': { component: GridEmployees } } satisfies PageFamily
