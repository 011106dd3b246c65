export { isEmpty, isEmptyOrZero, isUnset } from '../core/utils/values'
export type { Check } from './checks'
export type { Formula } from './computed'
export { choice } from './choice'
export { date, datetime, month, time } from './date'
export {
  group,
  hidden,
  hiddenKey,
  valuesOf,
  withOptions,
  type Control,
  type Field,
  type Fields,
  type Values,
} from './field'
export type { FormState } from './formState'
export { number } from './number'
export { custom } from './custom'
export { picker } from './picker'
export { position } from './position'
export * from './shared'
export { textarea, display, text } from './text'
export { checkbox } from './checkbox'
