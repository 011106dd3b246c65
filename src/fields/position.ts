import { keptKey, type Field, type FieldOptions } from './field'
import { own } from './own'
import Position, { type PositionNames, type PositionRules } from './Position.vue'

/** A position: its address on the screen, longitude and latitude beside it. One that is stored isn't taken anew at the opening. */
export const position = <const A extends string, const J extends string, const W extends string>(
  names: PositionNames<A, J, W>,
  {
    atOpening,
    found,
    label = '当前位置',
    ...options
  }: FieldOptions<string> & PositionRules & { label?: string } = {},
) =>
  ({
    [names.address]: own(Position, '', { label, props: { names, atOpening, found }, ...options }),
    [names.longitude]: keptKey(),
    [names.latitude]: keptKey(),
  }) as Record<A, Field<string, never>> & Record<J | W, Field<string | number, never>>
