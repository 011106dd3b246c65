export const isEmpty = (value: unknown) => value === '' || value === null || value === undefined

/** For keys that were not chosen, and for amounts of which 0 doesn't count. */
export const isEmptyOrZero = (value: unknown) => isEmpty(value) || Number(value) === 0

/** For values of which the number 0 is the placeholder, while a typed "0" counts. */
export const isUnset = (value: unknown) => isEmpty(value) || value === 0

export const isMobileNumber = (value: unknown) => /^1[3-9]\d{9}$/.test(textOf(value))

export const textOf = (value: unknown) => String(value ?? '')

/** A date without what servers add to it: a T, and seconds or a time of day that are 0. */
const plain = (text: string) =>
  /^\d{4}-\d\d-\d\d/.test(text)
    ? text.replace('T', ' ').replace(/(?: 00:00(?::00)?|(:\d\d):00)(?:\.0+)?$/, '$1')
    : text

/** Whether a server means the same as was sent, though it writes numbers and dates in its own way. */
export function isSameValue(one: unknown, other: unknown): boolean {
  const [a, b] = [plain(textOf(one).trim()), plain(textOf(other).trim())]
  return a === b || (a.length < 16 && Number(a) === Number(b))
}
