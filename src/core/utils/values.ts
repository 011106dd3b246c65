export const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** For unselected keys, and for amounts where 0 counts as empty. */
export const isEmptyOrZero = (value: unknown) => isEmpty(value) || Number(value) === 0

/** For values of which the number 0 is the placeholder, while a typed "0" counts. */
export const isUnset = (value: unknown) => isEmpty(value) || value === 0

/** Keys that Vue, promises and JSON probe on any object. */
const probe = /^(__|then$|toJSON$)/

/** The same values, but reading a missing one throws the error of `missing`. */
export const strict = (values: Record<string, unknown>, missing: (key: string) => Error) =>
  new Proxy(values, {
    get(_, key) {
      if (typeof key === 'symbol' || key in values || probe.test(key)) return Reflect.get(values, key)
      throw missing(key)
    },
  })

export const isMobileNumber = (value: unknown) => /^1[3-9]\d{9}$/.test(textOf(value))

export const textOf = (value: unknown) => String(value ?? '')

/** Normalizes a date by removing what servers add: the T, and zero seconds or a zero time of day. */
const normalizeDate = (text: string) =>
  /^\d{4}-\d\d-\d\d/.test(text)
    ? text.replace('T', ' ').replace(/(?: 00:00(?::00)?|(:\d\d):00)(?:\.0+)?$/, '$1')
    : text

/** Compares a value from the server with the one sent, ignoring how numbers and dates are formatted. */
export function isSameValue(one: unknown, other: unknown): boolean {
  const [a, b] = [normalizeDate(textOf(one).trim()), normalizeDate(textOf(other).trim())]
  return a === b || (a.length < 16 && Number(a) === Number(b))
}

/** Whether a record already has all of these values. */
export const hasValues = (record: Record<string, unknown>, values: Record<string, unknown>) =>
  Object.entries(values).every(([name, value]) => isSameValue(record[name], value))
