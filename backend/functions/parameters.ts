import { refuse } from '../answer'
import type { Call } from '../service'
import { object, optional, scalar, text } from '../shape'

/** Some calls write a parameter's name under `getclassinfo`, whatever their function. */
export const parameter = object({
  FieldName: optional(text),
  getclassinfo: optional(text),
  DBType: text,
  FieldValue: scalar,
})

const placeholders: Record<string, (call: Call) => string | number> = {
  '@SYS_StationID': ({ user }) => user.station_id,
  '@SYS_EmployeeNO': ({ user }) => user.employee_no,
}

/** A parameter's name, type and value as the page set's types give them. */
export function readParameter(given: ReturnType<typeof parameter>, call: Call) {
  const name = given.FieldName ?? given.getclassinfo ?? refuse('参数缺少 FieldName')
  const type =
    call.set.types[given.DBType] ?? refuse(`参数 ${name} 的类型“${given.DBType}”在此页面集中不存在`)
  const value = placeholders[given.FieldValue]?.(call) ?? given.FieldValue
  if (type !== 'int' && type !== 'decimal') return { name, type, value: String(value) }
  return Number.isNaN(Number(value)) ? refuse(`参数 ${name} 应为数字`) : { name, type, value: Number(value) }
}
