import { h, type Component } from 'vue'
import { field, type FieldOptions } from './field'

/** A field rendered by a custom component, which gets a `control` prop. Without a label it takes the full width. */
export const custom = <V>(
  component: Component,
  initial: V,
  { label = '', props, ...options }: FieldOptions<V> & { label?: string; props?: object } = {},
) =>
  field(
    label,
    initial,
    { hidesLabel: !label, render: (control) => h(component, { control, ...props }) },
    options,
  )
