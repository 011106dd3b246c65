import { serveBuilds } from './builds'
import { appendingRows, opening, showing, weight } from './measures'
import { startBrowser } from './phone'

/** Prints a figure beside its target. Timings are noisy, so a miss doesn't fail the run. */
function report(what: string, figure: number, most: number, unit = 'times') {
  const met = figure <= most ? 'met   ' : 'MISSED'
  console.log(`${met} ${figure.toFixed(2).padStart(6)} ${unit}, at most ${most}: ${what}`)
}

function compare(what: string, time: number, other: number, most: number) {
  report(`${what} (${Math.round(time)} to ${Math.round(other)} ms)`, time / other, most)
}

const loginBudget = 85
const moreForms = 200
const builds = await serveBuilds(moreForms)
const browser = await startBrowser()
try {
  const size = await weight(browser, builds.app)
  const { app, bare, grown } = await showing(browser, builds)
  report('the login page, compressed', size, loginBudget, 'KB')
  // Unlike the times, the size doesn't depend on the machine.
  if (size > loginBudget) process.exitCode = 1
  compare('the login page shows itself, against a bare page', app, bare, 1.3)

  // Other chunk names compress differently, and medians of one and the same build differ a little.
  report(`its size with ${moreForms} more forms`, (await weight(browser, builds.grown)) / size, 1.01)
  compare(`its time with ${moreForms} more forms`, grown, app, 1.1)

  const form = await opening(browser, builds)
  compare('a form opens again, against a bare page that mounts as many fields again', form.form, form.bare, 2)

  const list = await appendingRows(browser, builds.app)
  compare('pages 91 to 100 of 30 rows are appended, against pages 2 to 11', list.long, list.short, 2)
} finally {
  await browser.close()
  await builds.close()
}
