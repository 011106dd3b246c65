import { hiddenKey, type Field, type FieldOptions } from './field'
import { custom } from './custom'
import Position, { type PositionNames, type PositionOptions } from './Position.vue'

/** A GPS position: a visible address field with hidden longitude and latitude fields. */
export const position = <const A extends string, const J extends string, const W extends string>(
  names: PositionNames<A, J, W>,
  {
    locateOnOpen,
    noAddress,
    onFix,
    label = '当前位置',
    ...options
  }: FieldOptions<string> & PositionOptions & { label?: string } = {},
) =>
  ({
    [names.address]: custom(Position, '', {
      label,
      props: { names, locateOnOpen, noAddress, onFix },
      ...options,
    }),
    [names.longitude]: hiddenKey(),
    [names.latitude]: hiddenKey(),
  }) as Record<A, Field<string, never>> & Record<J | W, Field<string | number, never>>
