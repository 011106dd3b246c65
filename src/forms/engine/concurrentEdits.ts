import { textOf } from '../../core/utils/values'
import { labelOf, type Fields } from '../../fields/field'
import type { FormState } from '../../fields/formState'
import type { ConcurrentEdits } from './stored'

/** Describes another editor's changes to the `sent` fields, a line each. Merged values that the user can't see are left out. */
export function describeEdits(
  { row, merged, conflicts }: ConcurrentEdits,
  fields: Fields,
  sent: readonly string[],
  formState: FormState,
): string[] {
  const describe = (names: readonly string[], message: (name: string) => string) =>
    names.flatMap((name) => {
      const field = fields[name]
      const isNamed = sent.includes(name) && field?.label && field.is !== 'display'
      return isNamed ? `${labelOf(field)}：${message(name)}` : []
    })
  const isSeen = (name: string) => fields[name]?.visible?.(formState.record, formState) ?? true
  return [
    ...describe(merged.filter(isSeen), () => '已换成对方的内容'),
    ...describe(conflicts, (name) => `对方改为“${textOf(row[name])}”，保存将覆盖`),
  ]
}
