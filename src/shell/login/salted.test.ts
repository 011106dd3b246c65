/*
 * Checks that texts written by the openssl command can be read, that a text encrypted here comes
 * back unchanged, and that damaged input gives an empty string instead of an exception.
 */
import { expect, test } from 'vitest'
import { decrypt, encrypt } from './salted'

test('reads what OpenSSL writes and writes the same format', () => {
  // openssl enc -aes-256-cbc -md md5 -salt -a -k mob
  expect(decrypt('U2FsdGVkX1/atNJRD28YXm35RrmvGdSKPiIx1C/+9sI=', 'mob')).toBe('123456')
  expect(decrypt('U2FsdGVkX18riOiC5FnEnmFnVDj/yJE1rYWvIevjGLg=', 'mob')).toBe('密码 ä')

  const [first, second] = [encrypt('密码 ä', 'mob'), encrypt('密码 ä', 'mob')]
  expect(first).toMatch(/^U2FsdGVkX1/)
  // Each call draws a new salt, so equal inputs must give different texts.
  expect(first).not.toBe(second)
  expect(decrypt(first, 'mob')).toBe('密码 ä')
})

test.each(['', 'no base64', 'U2FsdGVkX18=', 'U2FsdGVkX1/atNJRD28YXm35RrmvGdSKPiIx1C/+9sA='])(
  '"%s" is no remembered text',
  (damaged) => expect(decrypt(damaged, 'mob')).toBe(''),
)
