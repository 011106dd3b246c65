/*
 * Pins down the sheet helpers for amounts in capitals, dates, numbers, addresses and DOM nodes,
 * mostly as tables of input and expected result. The cases don't build on each other.
 */
import { expect, test, vi } from 'vitest'
import { DateDiff, days_between } from './dates'
import { convertCurrency, isNumber, randomFrom } from './numbers'
import { getNextNode, GetUrlParam, insertAfter, isFunction, listContains } from './utilities'

// Empty text stays empty, while negative or unreadable amounts count as zero. Decimals after the
// fourth are cut, not rounded: 1.23456 ends in five. From 1e15 on the result is empty.
test.each([
  ['', ''],
  ['abc', '零元整'],
  [0.0000001, '零元整'],
  [-5, '零元整'],
  [10, '壹拾元整'],
  [100_000_000, '壹亿元整'],
  [100_010_000, '壹亿零壹万元整'],
  [1_000_000_001, '壹拾亿零壹元整'],
  ['20010元', '贰万零壹拾元整'],
  [1001.05, '壹仟零壹元伍分'],
  [0.5, '伍角'],
  [1.23456, '壹元贰角叁分肆毫伍厘'],
  [999_999_999_999_999, '玖佰玖拾玖兆玖仟玖佰玖拾玖亿玖仟玖佰玖拾玖万玖仟玖佰玖拾玖元整'],
  [1e15, ''],
])('%s in capitals is %s', (amount, words) => {
  expect(convertCurrency(amount)).toBe(words)
})

// Only days are counted inclusively: 31 to 30 January is -1 + 1 = 0, while January to March stays
// 2 months. A time other than midnight makes the day unreadable, hence NaN.
test.each([
  ['2023-01-31', '2023-01-31T00:00:00', 'days', 1],
  ['2023-01-31', '2023-01-30', 'days', 0],
  ['2023-01-31', '2023-03-01', 'months', 2],
  ['2023-01-31', '2023-02-01 08:00', 'days', Number.NaN],
  ['', '2023-02-01', 'days', Number.NaN],
] as const)('from %s to %s in %s is %s', (first, second, unit, count) => {
  expect(DateDiff(first, second, unit)).toBe(count)
})

test('the same day is as far away as the next, in either direction', () => {
  const days = ['2023-01-05', '2023-01-06', '2023-01-02']
  expect(days.map((day) => days_between('2023-01-05', day))).toEqual([1, 1, 3])
})

// The two queued values stand for the ends of Math.random's range, so 0 must give 3 and 0.999 must
// give 5.
test('a number has no sign, point or blank, and a random one can be either of its bounds', () => {
  expect([0, '007', '', '1.5', '-1', '1 '].filter(isNumber)).toEqual([0, '007'])
  vi.spyOn(Math, 'random').mockReturnValueOnce(0).mockReturnValueOnce(0.999)
  expect([randomFrom(3, 5), randomFrom(3, 5)]).toEqual([3, 5])
})

// The name must match whole, so "coins" is not "ins", and the first of several wins. A malformed
// escape gives undefined, a plus sign stays a plus, and the userName case needs three rounds of
// decoding.
test.each([
  ['ins', '/#/sheet?coins=1&ins=2&ins=3', '2'],
  ['ins', '/sheet?ins=', ''],
  ['ins', '/sheet?coins=1', undefined],
  ['ins', '/sheet?ins=%E5', undefined],
  ['memo', '/sheet?memo=a+b%26%25u5F20%E4%B8%89', 'a+b&张三'],
  ['userName', '/sheet?userName=%2525E5%2525BC%2525A0', '张'],
])('%s in %s is %s', (name, address, value) => {
  expect(GetUrlParam(name, address)).toBe(value)
})

test('isFunction and listContains convert nothing', () => {
  expect([() => 1, 'function', null].map(isFunction)).toEqual([true, false, false])
  expect([1, '1'].map((value) => listContains([1, 2], value))).toEqual([true, false])
})

// The text between the elements is skipped by getNextNode, but insertAfter must place the new node
// before it.
test('a node is inserted right after its target, and the next node is never text', () => {
  const [first, middle, last] = ['a', 'b', 'i'].map((tag) => document.createElement(tag))
  document.createElement('p').append(first!, ' text ', last!)
  expect([getNextNode(first!), getNextNode(last!)]).toEqual([last, null])
  insertAfter(middle!, first!)
  expect(first!.nextSibling).toBe(middle)
})
