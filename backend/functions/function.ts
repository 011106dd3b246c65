import type { ParameterType } from '../pagesets'
import type { Call } from '../service'

/** A parameter of any type is one that pages write in different ways. */
type Parameters = Record<string, ParameterType | 'any'>

type Values<Declared extends Parameters> = {
  [Name in keyof Declared]: Declared[Name] extends 'any'
    ? string | number
    : Declared[Name] extends 'int' | 'decimal'
      ? number
      : string
}

export interface ServerFunction {
  /** The parameters in the order in which a call has to give them. */
  parameters: Parameters
  /** Answers rows, or one object of out parameters. */
  answer: (values: Values<Parameters>, call: Call) => object
}

export function serverFunction<const Declared extends Parameters>(
  parameters: Declared,
  answer: (values: Values<Declared>, call: Call) => object,
): ServerFunction {
  return { parameters, answer: answer as ServerFunction['answer'] }
}
