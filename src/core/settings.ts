import type shipped from '../../public/settings.json'
import { NetworkError } from '../platform/network'
import { isRow, type Row } from './api/answers'
import { strict } from './utils/values'

/** The installation's settings: one section for each configuration, under the firm's own names. */
export type Settings = Omit<typeof shipped, 'override'> & {
  /** The `views` section with `override` merged over it, for that page set's login page. */
  override: typeof shipped.views
}
export type PageSetName = 'views' | 'views_wf2'

export class MissingSetting extends Error {}

/** Otherwise a request would go to "undefined". */
const missingIn = (section: string) => (key: string) =>
  new MissingSetting(`settings.json 缺少 ${section}.${key}，请联系系统管理员`)

/** Builds the settings from parsed JSON. Throws if it has none of the sections. */
export function parseSettings(json: Partial<Record<keyof Settings, Row>>): Settings {
  const { app, common, views, views_wf2, jqviews, override } = json
  if (![app, common, views, views_wf2, jqviews].some(isRow)) throw new Error('These are not the settings')
  const sections = {
    app: { credential_passphrase: '', address_lookup_url: '', ...app },
    common,
    views,
    views_wf2,
    jqviews,
    override: { ...views, ...override },
  }
  return Object.fromEntries(
    Object.entries(sections).map(([name, section]) => [name, strict({ ...section }, missingIn(name))]),
  ) as Settings
}

let settings: Settings | undefined
let pending: Promise<Settings> | undefined

/** Loads the settings once; after a failure the next call tries again. */
export function loadSettings(): Promise<Settings> {
  if (settings) return Promise.resolve(settings)
  pending ??= fetch('./settings.json')
    .then((response) => response.json())
    .then((json) => (settings = parseSettings(json)))
    .catch((error: unknown) => Promise.reject(new NetworkError(String(error))))
    .finally(() => (pending = undefined))
  return pending
}

/** The app's version; empty if the settings can't be loaded. */
export const currentVersion = () =>
  loadSettings().then(
    ({ app }) => app.current_app_version,
    () => '',
  )

/** The settings, for code that runs after they have loaded. */
export function getSettings(): Settings {
  if (!settings) throw new Error('The settings have not been read yet')
  return settings
}
