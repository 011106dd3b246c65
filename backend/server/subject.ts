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
  /** By their paths under a page set's address; they ask for a login and read JSON. */
  services?: Record<string, Service>
  /** What a page set serves in other ways: forms, files, no login. */
  routes?: (firm: Firm) => Hono
  /** The forms of the first generation. */
  modules?: Module[]
  /** Further paths of the first generation under /WebAPI/api/, asked with POST. */
  legacyServices?: Record<string, LegacyService>
  /** Those asked with GET. */
  legacyQueries?: Record<string, LegacyService>
  /** Tables whose rows are made when they are read. */
  views?: Record<string, (firm: Firm) => Row[]>
  /** The odd type names that queries of a table may use in both page sets. */
  fieldTypes?: Record<string, string[]>
  /** Writes the rows that other subjects build on. Runs before the demo requests and any `demo`. */
  masterData?: (firm: Firm) => void
  /** Writes a few rows to try the pages with. Every test runs it anew. */
  demo?: (firm: Firm) => void
}

/** Joins tables of definitions. A name that two of them have would hide one, and stops the back end. */
export function joined<Entry>(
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
    joined(
      'flow',
      versions.map((version) => ({ [version.id]: version })),
    ),
  )
