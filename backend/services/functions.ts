/*
 * Runs server functions by name for the endpoints declared at the end. `run` finds the function in
 * a table, reads the given parameters, checks them against the declaration and passes them on by
 * name. The services then turn the answer into rows, a first row, a page or JSON text. The sales
 * endpoint brings a table of its own, so a name known there need not be known to the others.
 */
import { refuse } from '../answer'
import { accountFunctions } from '../functions/account'
import { areaFunctions } from '../functions/areas'
import { budgetFunctions } from '../functions/budgets'
import { customerFunctions } from '../functions/customers'
import { feeFunctions } from '../functions/fees'
import { flowLists } from '../functions/flowlists'
import type { ServerFunction } from '../functions/function'
import { invoiceFunctions } from '../functions/invoices'
import { lookups } from '../functions/lookups'
import { noticeFunctions } from '../functions/notices'
import { organisationFunctions } from '../functions/organisation'
import { parameter, readParameter } from '../functions/parameters'
import { periodFunctions, salesMonths } from '../functions/periods'
import { procedures } from '../functions/procedures'
import { reimbursementFunctions } from '../functions/reimbursements'
import { salesFunctions } from '../functions/sales'
import { pageOf } from '../pages'
import { service, type Call, type Service } from '../service'
import { flag, id, list, object, optional, text } from '../shape'

const call = {
  FuncName: text,
  FucParms: optional(list(parameter)),
  NotSaveUserInfo: optional(flag),
}

const functionCall = object(call)

/**
 * If two of these groups declare the same name, the one spread later wins, so the order matters.
 */
const functions = {
  ...lookups,
  ...accountFunctions,
  ...organisationFunctions,
  ...periodFunctions,
  ...budgetFunctions,
  ...feeFunctions,
  ...customerFunctions,
  ...areaFunctions,
  ...flowLists,
  ...invoiceFunctions,
  ...noticeFunctions,
  ...procedures,
  ...reimbursementFunctions,
}

function run(
  table: Record<string, ServerFunction>,
  { FuncName, FucParms = [] }: ReturnType<typeof functionCall>,
  call: Call,
): object {
  const { parameters, answer } = table[FuncName] ?? refuse(`此接口没有函数 ${FuncName}`)
  const given = FucParms.map((parameter) => readParameter(parameter, call))
  // Comparing the joined names checks number, order and spelling at once: a function that declares
  // a and b refuses both "b, a" and "a" alone.
  const [expected, received] = [Object.keys(parameters).join(', '), given.map(({ name }) => name).join(', ')]
  if (received !== expected) refuse(`函数 ${FuncName} 的参数应依次为（${expected}），收到（${received}）`)
  for (const { name, type } of given) {
    // A declared type passes if it equals the given one or is 'any', so a value sent as int fits
    // 'int' and 'any' but not 'varchar'.
    if (![type, 'any'].includes(parameters[name] ?? ''))
      refuse(`参数 ${name} 的类型应为 ${parameters[name]}，收到 ${type}`)
  }
  // The order has done its work by now: the function receives an object keyed by parameter name.
  const values = given.map(({ name, value }) => [name, value])
  return answer(Object.fromEntries(values) as Record<string, never>, call)
}

/**
 * A single record becomes a list of one, so that functions answering in either way can share the
 * row endpoints.
 */
const rows = (answer: object): unknown[] => (Array.isArray(answer) ? answer : [answer])

const rowFunction = service(functionCall, (request, call) => rows(run(functions, request, call)))

/**
 * A procedure answers with one record, which is sent as JSON text. Whether the answer is a list
 * shows only after the function has run, so the refusal comes last.
 */
const procedure = service(functionCall, (request, call) => {
  const answer = run(functions, request, call)
  return Array.isArray(answer) ? refuse(`${request.FuncName} 返回数据行，不是过程`) : JSON.stringify(answer)
})

/** The firm's server functions; the endpoints differ in what they make of the same answer. */
export const functionServices: Record<string, Service> = {
  'function/list': rowFunction,
  'function/list2': rowFunction,
  'function/salesdata': service(functionCall, (request, call) =>
    rows(run({ ...salesFunctions, ...salesMonths }, request, call)),
  ),
  'function/single': service(functionCall, (request, call) => rows(run(functions, request, call))[0]),
  'function/page': service(
    object({ ...call, PageIndex: id, PageSize: id }),
    ({ PageIndex, PageSize, ...request }, call) =>
      pageOf(rows(run(functions, request, call)), PageIndex, PageSize),
  ),
  'function/procedure': procedure,
  'function/exec': procedure,
}
