import { inSets } from '../pages/family'
import ProcessPicker from './processes/ProcessPicker.vue'

/** The user's processes, to which a form refers. */
export default inSets(() => ({
  'qelselect/*': { component: ProcessPicker },
}))
