import { inSets } from '../../pages/family'
import ProcessSearch from './ProcessSearch.vue'

/** What the process picker is to look for. */
export default inSets(() => ({
  'qelselect/*': { component: ProcessSearch },
}))
