import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import type { TypeName } from '../../../core/api/procedures'
import { ignoreLost } from '../../../core/api/networkErrors'
import { fetchRows } from '../../../core/api/queries'
import { acceptedRow } from '../../../core/api/transport'
import { rowPicker, display, text, valuesOf, type Form, type RowOwner } from '../../engine'
import type { LockState } from '../../engine/lock'
import { proposeTitle } from '../../parts/title'

/**
 * A lock rule: the goals are made for the sheet's period and post, so its header can't change once it is
 * stored. A first save may have stored it without the latest changes, which the next save adds.
 */
export const isStored = ({ record, initialStatus, wasSaved }: LockState) =>
  !!record.buzPKID && (wasSaved || initialStatus === undefined)

/** The period picker; `names` maps fields to the columns of the chosen row. */
export const goalPeriod = <Name extends string>(
  opener: 'openmbjhPeriodInfo' | 'openmbpgPeriodInfo',
  names: Record<Name, string>,
) =>
  rowPicker(
    '计划周期',
    names,
    { opener: newcommonOpeners[opener], args: ({ employeeNO }) => [employeeNO, 'period_xzbtn'] },
    { control: 'period_xz', noKey: 0, required: '请选择计划周期！' },
  )

export const goalHeader = {
  plan_lx: display('计划类型'),
  kh_man: text('考核人', { required: '请选择考核人！' }),
  ...rowPicker(
    '被考核人岗位',
    { dep_station_name: 'dep_station_memo', dep_station_id: 'dep_station_id' },
    { opener: newcommonOpeners.openmbzdGwInfo, args: () => ['bkhr_gwbtn'] },
    { control: 'bkhr_gw', required: '请选择被考核人岗位！' },
  ),
}

/** An `onLoad` hook: a new request assesses the applicant's own post by default. */
export function defaultToOwnPost({ record, isNew }: Pick<Form, 'record' | 'isNew'>) {
  if (!isNew.value) return
  record.dep_station_id = record.employeeStationID
  record.dep_station_name = record.employeeStationName
}

/** An `onSaved` hook: shows the post that the server has stored, which can be another than the one picked. */
export async function showStoredPost({ locked, store, record }: Pick<Form, 'locked' | 'store' | 'record'>) {
  const outcome = locked.value.record && (await ignoreLost(async () => store.fetchRecord?.()))
  const stored = outcome && acceptedRow(outcome)
  if (stored) Object.assign(record, valuesOf(stored, ['dep_station_id', 'dep_station_name']))
}

/** An `onChange` hook: choosing the period sets the request's title. */
export const titledAs =
  (subject: string) =>
  ({ record }: Pick<Form, 'record'>, field: string) => {
    if (field === 'period_name')
      proposeTitle(record, `${record.employeeName}${subject}(${record.period_name})`)
  }

/** The rows of a goal sheet, as a server function lists them. */
export const listGoals = ({ api }: RowOwner, name: string, type: TypeName, sheet: unknown) =>
  fetchRows(api, 'funclistquery_url2', name, [['in_id', type, sheet]])
