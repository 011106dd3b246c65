import { kept, own, type Field } from './fields'
import PositionField from './PositionField.vue'

/** A position that the user takes with a tap: its address on the screen, longitude and latitude beside it. */
export const position = <A extends string, J extends string, W extends string>(names: {
  address: A
  longitude: J
  latitude: W
}) =>
  ({
    [names.address]: own(PositionField, '', { props: { names } }),
    [names.longitude]: kept<string | number>(''),
    [names.latitude]: kept<string | number>(''),
  }) as Record<A, Field<string>> & Record<J | W, Field<string | number>>
