import type { PickerFamily } from '../pages/family'
import ProcessPicker from './processes/ProcessPicker.vue'

/** The user's processes, to which a form refers. */
export default {
  folders: ['qelselect'],
  sets: ['views', 'views_wf2'],
  view: (set) => ({ component: ProcessPicker, props: { reloadOnBack: set === 'views' } }),
} satisfies PickerFamily
