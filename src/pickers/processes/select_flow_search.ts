import { inSets } from '../../pages/family'
import ProcessSearch from './ProcessSearch.vue'

/** The search form of the process picker. */
export default inSets(() => ({
  'qelselect/*': { component: ProcessSearch },
}))
