import type { ParameterType } from '../pageSets'
import { refuse } from '../responses'
import type { Call } from '../service'
import { nameOf, readParameter, type Declaration, type RawParameter } from './parameters'

export type Parameters = Record<string, Declaration>

type Value<Declared> = Declared extends { type: infer Type extends ParameterType }
  ? Value<Type>
  : Declared extends 'any'
    ? string | number
    : Declared extends 'int' | 'decimal'
      ? number
      : string

export type Values<Declared extends Parameters = Parameters> = {
  [Name in keyof Declared]: Value<Declared[Name]>
}

export interface ServerFunction {
  /** The parameters in the order in which a call has to give them. */
  parameters: Parameters
  /** Answers rows, or one object of out parameters. */
  answer: (values: Values, call: Call) => object
}

/** Functions by exact name. An overloaded one has an entry for each parameter list. */
export type Functions = Record<string, ServerFunction | ServerFunction[]>

export function serverFunction<const Declared extends Parameters>(
  parameters: Declared,
  answer: (values: Values<Declared>, call: Call) => object,
): ServerFunction {
  return { parameters, answer: answer as ServerFunction['answer'] }
}

/** Runs a function, unless the names, the order or the types of the given parameters are not its own. */
export function run(name: string, variants: Functions[string], given: RawParameter[], call: Call): object {
  const received = given.map(nameOf).join(', ')
  const lists = [variants]
    .flat()
    .map((variant) => ({ ...variant, names: Object.keys(variant.parameters).join(', ') }))
  const { parameters, answer } =
    lists.find(({ names }) => names === received) ??
    refuse(
      `函数 ${name} 的参数应依次为（${lists.map(({ names }) => names).join('）或（')}），收到（${received}）`,
    )
  const values = given.map((parameter) => {
    const name = nameOf(parameter)
    return [name, readParameter(parameter, parameters[name] ?? 'any', call)]
  })
  return answer(Object.fromEntries(values) as Values, call)
}
