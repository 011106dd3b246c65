import { serveBuilds } from './builds'
import { appendingRows, opening, showing, weight } from './measures'
import { startBrowser } from './phone'

/** Prints a figure beside its target. A missed one is for people to judge and fails nothing. */
function report(what: string, figure: number, most: number, unit: string) {
  const met = figure <= most ? 'met' : 'MISSED'
  console.log(`${met.padEnd(6)}  ${figure.toFixed(2).padStart(7)} ${unit}, at most ${most}:  ${what}`)
}

const ms = (time: number) => `${Math.round(time)} ms`

const moreForms = 200
const builds = await serveBuilds(moreForms)
const browser = await startBrowser()
try {
  const { app, bare, grown } = builds
  const size = await weight(browser, app)
  report('the login page, compressed', size, 120, 'KB')
  const shown = await showing(browser, { bare, app, grown })
  report(`the login page shows, ${ms(shown.app)}, against a bare page`, shown.app / shown.bare, 1.2, 'times')

  // Chunk names compress differently, and medians of one and the same build differ a little.
  report(`its size with ${moreForms} more forms`, (await weight(browser, grown)) / size, 1.01, 'times')
  report(`its time with ${moreForms} more forms`, shown.grown / shown.app, 1.05, 'times')

  const form = await opening(browser, builds)
  report(
    `a loaded form opens, ${ms(form.form)}, against as many bare fields`,
    form.form / form.bare,
    2,
    'times',
  )

  const list = await appendingRows(browser, app)
  report(
    `the 100th page of a list, ${ms(list.hundredth)}, against the first`,
    list.hundredth / list.first,
    2,
    'times',
  )
} finally {
  await browser.close()
  await builds.close()
}
