import { expect, test } from 'vitest'
import { typed, type TypeName } from './procedures'

test.each<[TypeName, unknown, unknown]>([
  ['integer', '12.00', '12'],
  ['int', '-3.0', '-3'],
  ['int', '1234567890123456789.00', '1234567890123456789'],
  ['int', '12.50', '12.50'],
  ['int', '1.000.00', '1.000.00'],
  ['int', 'abc', 'abc'],
  ['int', '', ''],
  ['int', null, null],
  ['decimal', '12.00', '12.00'],
  ['varchar', '12.00', '12.00'],
])('of type %j, %j is sent as %j', (type, value, sent) => {
  expect(typed([['in_x', type, value]])).toEqual([{ FieldName: 'in_x', DBType: type, FieldValue: sent }])
})
