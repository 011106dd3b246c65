/** The kit's cells, tabs and icons have the role of a button or tab, but not its keys. */
addEventListener('keydown', (event) => {
  const { key, target } = event
  if (key !== 'Enter' && key !== ' ') return
  if (!(target instanceof HTMLElement) || !target.matches(':not(button):is([role=button], [role=tab])'))
    return
  event.preventDefault()
  target.click()
})
