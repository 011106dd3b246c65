import type { PickerFamily } from '../pages/family'
import ProcessSearch from './processes/ProcessSearch.vue'

/** What the process picker is to look for. */
export default {
  folders: ['qelselect'],
  sets: ['views', 'views_wf2'],
  view: (set) => ({ component: ProcessSearch, props: { reloadOnBack: set === 'views' } }),
} satisfies PickerFamily
