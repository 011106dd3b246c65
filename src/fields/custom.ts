import { h, type Component } from 'vue'
import { field, type FieldOptions } from './field'

/** A field that a module draws itself; its component gets the `control`. Without a label it has the whole width. */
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
