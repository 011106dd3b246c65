/*
 * Turns unknown request values into typed ones with small parsers that can be nested. Each parser
 * takes a value and its name, and either returns the result or throws a refusal that names the
 * field. Combinators such as optional, list and object build larger parsers from smaller ones, and
 * the types below derive the result from them, so a schema is written once.
 */
import { refuse } from './responses'
import type { Row } from './tables'

/** Parses one value of a request; a refusal names the field. */
export type Parser<T> = (value: unknown, name: string) => T

type Read<Field> = Field extends Parser<infer T> ? T : never

/**
 * Collects the names of fields whose parser may return undefined; Content makes exactly these
 * optional.
 */
type Omissible<Fields> = {
  [Name in keyof Fields]: undefined extends Read<Fields[Name]> ? Name : never
}[keyof Fields]

type Content<Fields> = { [Name in Exclude<keyof Fields, Omissible<Fields>>]: Read<Fields[Name]> } & {
  [Name in Omissible<Fields>]?: Read<Fields[Name]>
}

/**
 * An absent value is reported as missing, while null counts as present with the wrong type. As
 * refuse never returns, the result fits a parser of any type.
 */
const wrong = (value: unknown, name: string, expected: string) =>
  refuse(value === undefined ? `缺少 ${name}` : `${name} 应为${expected}`)

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const scalar: Parser<string | number> = (value, name) =>
  typeof value === 'string' || typeof value === 'number' ? value : wrong(value, name, '文本或数字')

/**
 * Numbers are accepted and converted, so 12 becomes "12".
 */
export const text: Parser<string> = (value, name) => String(scalar(value, name))

/**
 * Unlike id, this refuses numbers written as text.
 */
export const number: Parser<number> = (value, name) =>
  typeof value === 'number' ? value : wrong(value, name, '数字')

/** An identifier; an empty text means that there is none. */
export const id: Parser<number> = (value, name) => {
  // Number turns an empty text into 0, the value that callers test for "no key". "12" gives 12,
  // while "1.5" and "abc" are refused.
  const number = Number(scalar(value, name))
  return Number.isInteger(number) ? number : wrong(value, name, '编号')
}

/** Yes or no, as a boolean or as its text. */
export const flag: Parser<boolean> = (value, name) => {
  if (value === true || value === 'true') return true
  return value === false || value === 'false' ? false : wrong(value, name, ' true 或 false')
}

export const nothing: Parser<null> = (value, name) => (value === null ? null : wrong(value, name, ' null'))

export function optional<T>(read: Parser<T>): Parser<T | undefined> {
  // Null and absent both become undefined, so a default in the caller's destructuring applies to
  // either.
  return (value, name) => (value === undefined || value === null ? undefined : read(value, name))
}

export function list<T>(read: Parser<T>): Parser<T[]> {
  return (value, name) =>
    Array.isArray(value) ? value.map((item, at) => read(item, `${name}[${at}]`)) : wrong(value, name, '列表')
}

/** An object with these fields and no others; their names are read without regard to case. */
export function object<Fields extends Record<string, Parser<unknown>>>(
  fields: Fields,
): Parser<Content<Fields>> {
  // Maps the lower-case form of each name to its declared spelling, under which the value is then
  // stored.
  const names = new Map(Object.keys(fields).map((name) => [name.toLowerCase(), name]))
  return (value, place) => {
    if (!isObject(value)) return wrong(value, place, '对象')
    const given: Record<string, unknown> = {}
    for (const [key, item] of Object.entries(value)) {
      // If two given names differ only in case, the later one wins.
      given[names.get(key.toLowerCase()) ?? refuse(`${place}不应有字段 ${key}`)] = item
    }
    // Goes through the declared fields, not the given ones, so an absent field reaches its parser
    // as undefined and is refused unless it is optional.
    const content = Object.entries(fields).map(([name, read]) => [name, read(given[name], name)])
    return Object.fromEntries(content) as Content<Fields>
  }
}

export const row: Parser<Row> = (value, name) => {
  if (!isObject(value)) return wrong(value, name, '一行数据')
  // A row holds single values only; null passes, while lists and objects are refused by column
  // name.
  const nested = Object.keys(value).find(
    (column) => typeof value[column] === 'object' && value[column] !== null,
  )
  // Returns the given object itself with its column names as sent; they are not checked against a
  // table.
  return nested ? refuse(`${name} 的字段 ${nested} 不是单个值`) : (value as Row)
}

/** A table row written as JSON text. */
export const rowText: Parser<Row> = (value, name) => row(parse(text(value, name), name), name)

export function parse(json: string, name: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    // The parser's own error is replaced by a refusal, whose message can be shown to the user.
    return refuse(`${name}不是 JSON 文本`)
  }
}
