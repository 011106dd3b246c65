import type { Hono } from 'hono'
import type { Functions } from './functions/function'
import type { LegacyService } from './legacy/call'
import type { Module } from './legacy/module'
import type { Firm, Service } from './service'
import type { Row } from './tables'
import type { FlowVersion } from './workflow/versions'

/** All that the server has for one business subject: the default export of a file or folder in `subjects/`. */
export interface Subject {
  flows?: FlowVersion[]
  /** For the endpoints of lists, pages, single rows and procedures. */
  functions?: Functions
  /** For the sales-data endpoint. */
  salesFunctions?: Functions
  /** Authenticated JSON endpoints, by path under a page set's base URL. */
  services?: Record<string, Service>
  /** Custom routes of a page set: form posts, files, endpoints without a login. */
  routes?: (firm: Firm) => Hono
  /** Legacy forms, each with its controller. */
  modules?: Module[]
  /** Other legacy POST endpoints, by path under /WebAPI/api/. */
  legacyServices?: Record<string, LegacyService>
  /** Views: tables computed on every read. */
  views?: Record<string, (firm: Firm) => Row[]>
  /** Non-standard type names that queries may use, by table. */
  fieldTypes?: Record<string, string[]>
  /** Writes the rows that other subjects build on. Runs before the demo requests and any `demo`. */
  masterData?: (firm: Firm) => void
  /** Writes a few rows to try the pages with. Every test runs it anew. */
  demo?: (firm: Firm) => void
}

/** Merges maps of definitions. Throws on a duplicate name, which would otherwise hide an entry. */
export function mergeUnique<Entry>(
  kind: string,
  parts: (Record<string, Entry> | undefined)[],
): Record<string, Entry> {
  const all: Record<string, Entry> = Object.create(null)
  for (const [name, entry] of parts.flatMap((part) => Object.entries(part ?? {}))) {
    if (name in all) throw new Error(`The ${kind} "${name}" is defined twice`)
    all[name] = entry
  }
  return all
}

/** The flow versions in the order of their ids, each of which may be given once. */
export const versionsOf = (versions: FlowVersion[]): FlowVersion[] =>
  Object.values(
    mergeUnique(
      'flow',
      versions.map((version) => ({ [version.id]: version })),
    ),
  )
