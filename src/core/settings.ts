import type shipped from '../../public/settings.json'

/** The installation's settings: one section for each configuration, under the firm's own names. */
export type Settings = typeof shipped
export type OfficeName = 'views' | 'views_wf2'

let settings: Settings | undefined
let reading: Promise<Settings> | undefined

/** Reads the settings once; a failed reading is tried again by the next caller. */
export function loadSettings(): Promise<Settings> {
  if (settings) return Promise.resolve(settings)
  reading ??= fetch('./settings.json')
    .then((answer) => answer.json() as Promise<Settings>)
    .then((read) => (settings = read))
    .finally(() => (reading = undefined))
  return reading
}

/** The settings, for code that runs after they have been read. */
export function theSettings(): Settings {
  if (!settings) throw new Error('The settings have not been read yet')
  return settings
}
