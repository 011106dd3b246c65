import { accepted } from '../answer'
import { service, type Call, type Service } from '../service'
import type { Reader } from '../shape'

/** Who asks the first-generation server, and what it answers from. */
export type LegacyCall = Omit<Call, 'set' | 'fieldTypes'>

export type LegacyService = Service<LegacyCall>

/** A service whose result travels as `executedModel`; those built with `service` answer with the bare result. */
export const modelService = <Body>(
  shape: Reader<Body>,
  answer: (body: Body, call: LegacyCall) => unknown,
): LegacyService => service(shape, (body, call: LegacyCall) => accepted(answer(body, call)))
