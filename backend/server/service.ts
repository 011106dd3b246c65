import type { Context } from 'hono'
import type { Files } from './files'
import type { PageSet } from './pageSets'
import type { Person } from './people'
import { parse, type Parser } from './schema'
import type { Sessions } from './sessions'
import type { Tables } from './tables'
import type { Flows } from './workflow/flows'
import type { FlowVersion } from './workflow/versions'

/** The state that all servers share. */
export interface Firm {
  people: Person[]
  tables: Tables
  files: Files
  sessions: Sessions
}

/** The context of a request: user, page set and server state. */
export interface Call extends Firm {
  user: Person
  set: PageSet
  flows: Flows
  versions: FlowVersion[]
  /** Non-standard type names that queries may use, by table. */
  fieldTypes: Record<string, string[]>
}

/** An endpoint: the body is parsed by its schema, the result is sent as `executedModel`. */
export type Service<Asked = Call> = (body: unknown, call: Asked) => unknown

export function service<Body, Asked = Call>(
  schema: Parser<Body>,
  answer: (body: Body, call: Asked) => unknown,
): Service<Asked> {
  return (body, call) => answer(schema(body, '请求'), call)
}

/** An empty body counts as null. */
export async function readBody({ req }: Context): Promise<unknown> {
  return parse((await req.text()) || 'null', '请求')
}
