/**
 * Enter, Space and Escape act only where they went down. Held down, they would answer the dialog that has
 * opened meanwhile; and the key that answers a dialog would also press what gets the focus back.
 */
let pressedOn: EventTarget | null = null
function ignoreMovedKey(event: KeyboardEvent) {
  const { type, key, repeat, target } = event
  if (type === 'keydown' && !repeat) pressedOn = target
  else if (target !== pressedOn && ['Enter', ' ', 'Escape'].includes(key)) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
}
addEventListener('keydown', ignoreMovedKey, true)
addEventListener('keypress', ignoreMovedKey, true)

/** The kit's cells, tabs and icons have the role of a button or tab, but not its keys. */
addEventListener('keydown', (event) => {
  const { key, target } = event
  if (key !== 'Enter' && key !== ' ') return
  if (!(target instanceof HTMLElement) || !target.matches(':not(button):is([role=button], [role=tab])'))
    return
  event.preventDefault()
  target.click()
})

/**
 * Where the phone's keyboard shows 完成 for Enter, the key closes it. An input method's own Enter, which takes over
 * the typed pinyin, is no keypress.
 */
addEventListener('keypress', (event) => {
  const { key, target } = event
  if (key !== 'Enter' || !(target instanceof HTMLElement) || !target.matches('[enterkeyhint=done]')) return
  event.preventDefault()
  target.blur()
})
