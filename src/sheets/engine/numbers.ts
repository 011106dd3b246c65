import { Big } from 'big.js'

const digits = '零壹贰叁肆伍陆柒捌玖'
const places = ['', '拾', '佰', '仟']
const groups = ['', '万', '亿', '兆']
const fractions = '角分毫厘'

function yuan(whole: string): string {
  let [words, zeros] = ['', 0]
  for (const [at, digit] of whole.split('').map(Number).entries()) {
    const position = whole.length - 1 - at
    if (digit) words += `${zeros ? '零' : ''}${digits[digit]}${places[position % 4]}`
    zeros = digit ? 0 : zeros + 1
    if (position % 4 === 0 && zeros < 4) words += groups[position / 4]
  }
  return `${words}元`
}

/** An amount in Chinese capital numerals, cut after four decimals; empty from 10¹⁵ on. */
export function convertCurrency(amount: string | number): string {
  const number = Number.parseFloat(String(amount)) || 0
  if (amount === '' || number >= 1e15) return ''
  const [whole = '', decimals = ''] = new Big(Math.max(number, -1e15)).toFixed().split('.')
  const parts = decimals
    .slice(0, 4)
    .split('')
    .map((digit, at) => (digit === '0' ? '' : `${digits[Number(digit)]}${fractions[at]}`))
  const words = (Number(whole) > 0 ? yuan(whole) : '') + parts.join('')
  return words ? words + (decimals ? '' : '整') : '零元整'
}

/** Whether a value is written with digits alone. */
export const isNumber = (value: string | number) => /^\d+$/.test(String(value))

/** A whole number between two others, both included. */
export const randomFrom = (lower: number, upper: number) =>
  Math.floor(Math.random() * (upper - lower + 1) + lower)
