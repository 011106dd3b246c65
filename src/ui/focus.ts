/** Focuses a field's input on mount. The native `autofocus` works only for the first page. */
export const vFocus = {
  mounted(field: HTMLElement, { value = true }: { value?: boolean }) {
    if (value) field.querySelector('input')?.focus({ preventScroll: true })
  },
}
