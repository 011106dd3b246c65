import { inSets } from '../../pages/family'
import type { ApiClient } from '../../core/api/apiClient'
import type { Outcome } from '../../core/api/transport'
import EmployeePicker from './EmployeePicker.vue'

/** The data source of an employee picker. */
export interface Directory {
  /** Fetches all departments. For a tree it fetches one (the root by default) with its children in `childs`. */
  departments(api: ApiClient, key?: unknown): Promise<Outcome>
  isTree?: boolean
  people(api: ApiClient, department: unknown): Promise<Outcome>
  /** The server's column names for the keys and names of departments and people, and for a person's post. */
  names: Record<'department' | 'departmentName' | 'person' | 'personName' | 'post', string>
  /** Name of the opener's function that receives the selected people. */
  callback: string
}

/** Defines a picker of people across departments, in both page sets. */
export const employeePicker = (directory: Directory) =>
  inSets(() => ({ 'select/*': { component: EmployeePicker, props: { directory } } }))
