import type { Context } from 'hono'
import type { Files } from './files'
import type { PageSet } from './pageSets'
import type { Person } from './people'
import type { Sessions } from './sessions'
import { parse, type Reader } from './shape'
import type { Tables } from './tables'
import type { Flows } from './workflow/flows'
import type { FlowVersion } from './workflow/versions'

/** What all servers of the firm share. */
export interface Firm {
  people: Person[]
  tables: Tables
  files: Files
  sessions: Sessions
}

/** Who asks, through which page set, and what the firm has to answer from. */
export interface Call extends Firm {
  user: Person
  set: PageSet
  flows: Flows
  versions: FlowVersion[]
  /** The odd type names that queries of a table may use. */
  fieldTypes: Record<string, string[]>
}

/** One service: the body is read by its shape, the result becomes the answer's `executedModel`. */
export type Service<Asked = Call> = (body: unknown, call: Asked) => unknown

export function service<Body, Asked = Call>(
  shape: Reader<Body>,
  answer: (body: Body, call: Asked) => unknown,
): Service<Asked> {
  return (body, call) => answer(shape(body, '请求'), call)
}

/** A request without a body asks the same as one with null. */
export async function readBody({ req }: Context): Promise<unknown> {
  return parse((await req.text()) || 'null', '请求')
}
