/** The cursor stands in this field as its page opens. The browser's own autofocus works for the first page only. */
export const vFocus = {
  mounted(field: HTMLElement, { value = true }: { value?: boolean }) {
    if (value) field.querySelector('input')?.focus({ preventScroll: true })
  },
}
