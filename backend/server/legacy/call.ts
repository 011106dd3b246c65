import { accepted } from '../responses'
import type { Parser } from '../schema'
import { service, type Call, type Service } from '../service'

/** The context of a request to the legacy server. */
export type LegacyCall = Omit<Call, 'set' | 'fieldTypes'>

export type LegacyService = Service<LegacyCall>

/** A service whose result travels as `executedModel`; those built with `service` answer with the bare result. */
export const modelService = <Body>(
  schema: Parser<Body>,
  answer: (body: Body, call: LegacyCall) => unknown,
): LegacyService => service(schema, (body, call: LegacyCall) => accepted(answer(body, call)))
