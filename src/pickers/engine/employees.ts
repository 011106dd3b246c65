import { inSets } from '../../pages/family'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import EmployeePicker from './EmployeePicker.vue'

/** Where the firm's departments and their people are found. */
export interface Directory {
  /** Asks for all departments; in a tree for one, or the top, which brings those below it as `childs`. */
  departments(api: ApiClient, key?: unknown): Promise<Outcome>
  isTree?: boolean
  people(api: ApiClient, department: unknown): Promise<Outcome>
  /** What the server calls the keys and names of departments and people, and a person's post. */
  names: Record<'department' | 'departmentName' | 'person' | 'personName' | 'post', string>
  /** The opener's function that takes the chosen people. */
  callback: string
}

/** A picker of people of any number of departments, in both page sets. */
export const employeePicker = (directory: Directory) =>
  inSets(() => ({ 'select/*': { component: EmployeePicker, props: { directory } } }))
