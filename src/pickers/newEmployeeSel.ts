/*
 * Serves one component in both page sets; only in views_wf2 does it receive a true reloadOnBack.
 */
import type { PickerFamily } from '../pages/family'
import EmployeePicker from './newEmployeeSel.vue'

/** Employees of any number of departments. */
const picker: PickerFamily = {
  folders: ['select'],
  sets: ['views', 'views_wf2'],
  view: (set) => ({ component: EmployeePicker, props: { reloadOnBack: set === 'views_wf2' } }),
}
export default picker
