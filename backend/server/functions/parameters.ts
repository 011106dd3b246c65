import type { ParameterType } from '../pageSets'
import { refuse } from '../responses'
import { object, optional, scalar, text } from '../schema'
import type { Call } from '../service'

/** Some calls write a parameter's name under `getclassinfo`, whatever their function. */
export const parameter = object({
  FieldName: optional(text),
  getclassinfo: optional(text),
  DBType: optional(text),
  FieldValue: (value, name) => (value === null ? '' : value === undefined ? value : scalar(value, name)),
})

export type RawParameter = ReturnType<typeof parameter>

/** A parameter of any type is one that pages write in different ways. */
export type Declaration =
  | ParameterType
  | 'any'
  | { type: ParameterType; aliases: (string | undefined)[]; isOptional?: true; keepsFraction?: true }

/** A parameter that also accepts non-standard type names; `undefined` allows a missing one. */
export const withTypeAliases = <Type extends ParameterType>(
  type: Type,
  ...aliases: (string | undefined)[]
) => ({
  type,
  aliases,
})

/** A parameter that may come without a value, which then counts as empty. */
export const optionalParameter = <Type extends ParameterType>(type: Type) => ({
  ...withTypeAliases(type),
  isOptional: true as const,
})

/** An amount or a coordinate that travels typed as an integer and keeps its fraction all the same. */
export const fractionalInt = { ...withTypeAliases('int'), keepsFraction: true as const }

export const nameOf = ({ FieldName, getclassinfo }: RawParameter) =>
  FieldName ?? getclassinfo ?? refuse('参数缺少 FieldName')

function typeOf(given: RawParameter, declared: Declaration, { set }: Call): ParameterType {
  const { DBType } = given
  const name = nameOf(given)
  if (typeof declared === 'object' && declared.aliases.includes(DBType)) return declared.type
  if (DBType === undefined) return refuse(`参数 ${name} 缺少 DBType`)
  const type = set.types[DBType] ?? refuse(`参数 ${name} 的类型“${DBType}”在此页面集中不存在`)
  const expected = typeof declared === 'object' ? declared.type : declared
  return expected === 'any' || expected === type
    ? type
    : refuse(`参数 ${name} 的类型应为 ${expected}，收到 ${type}`)
}

const placeholders: Record<string, (call: Call) => string | number> = {
  '@SYS_StationID': ({ user }) => user.station_id,
  '@SYS_EmployeeNO': ({ user }) => user.employee_no,
}

/** A parameter's value as its type gives it. */
export function readParameter(given: RawParameter, declared: Declaration, call: Call): string | number {
  const type = typeOf(given, declared, call)
  const isOptional = typeof declared === 'object' && declared.isOptional
  const sent = given.FieldValue ?? (isOptional ? '' : refuse(`参数 ${nameOf(given)} 缺少 FieldValue`))
  const value = placeholders[sent]?.(call) ?? sent
  if (type !== 'int' && type !== 'decimal') return String(value)
  if (Number.isNaN(Number(value))) return refuse(`参数 ${nameOf(given)} 应为数字`)
  const mustBeWhole = type === 'int' && !(typeof declared === 'object' && declared.keepsFraction)
  return mustBeWhole && !/^(-?\d+)?$/.test(String(value).trim())
    ? refuse(`参数 ${nameOf(given)} 应为整数`)
    : Number(value)
}
