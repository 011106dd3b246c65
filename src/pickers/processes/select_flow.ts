import { inSets } from '../../pages/family'
import ProcessPicker from './ProcessPicker.vue'

/** The user's processes, to which a form refers. */
export default inSets(() => ({
  'qelselect/*': { component: ProcessPicker },
}))
