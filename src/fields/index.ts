export { isEmpty, isNothing, isUnset } from '../core/values'
export type { Check } from './checks'
export { choice } from './choice'
export { date, datetime, month, time } from './date'
export { group, kept, keptKey, valuesOf, type Control, type Field, type Fields, type Values } from './field'
export type { Filling } from './filling'
export { number } from './number'
export { own } from './own'
export { picked } from './picked'
export { position } from './position'
export {
  department,
  employee,
  listed,
  period,
  person,
  pickedRow,
  product,
  products,
  terminal,
} from './shared'
export { area, shown, text } from './text'
export { tick } from './tick'
