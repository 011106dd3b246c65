/*
 * Runs named server functions on request and shapes what they return. The endpoints share
 * `answerOf`, which finds the function in the given set and runs it with the request's parameters.
 * What differs is the wrapping: all rows, the first row, one page of rows, or a single record as
 * JSON text.
 */
import { run, type Functions } from '../functions/function'
import { parameter } from '../functions/parameters'
import { pageOf } from '../paging'
import { refuse } from '../responses'
import { flag, id, list, object, optional, text } from '../schema'
import { service, type Call, type Service } from '../service'

/**
 * Kept as a plain object so that `function/page` can spread the same fields next to its paging
 * fields.
 */
const call = {
  FuncName: text,
  FucParms: optional(list(parameter)),
  NotSaveUserInfo: optional(flag),
}

const functionCall = object(call)

const answerOf = (
  functions: Functions,
  { FuncName, FucParms = [] }: ReturnType<typeof functionCall>,
  call: Call,
) => run(FuncName, functions[FuncName] ?? refuse(`此接口没有函数 ${FuncName}`), FucParms, call)

/**
 * A function may return one record instead of an array; `{ a: 1 }` becomes `[{ a: 1 }]`, so that
 * callers can rely on rows.
 */
const rows = (answer: object): unknown[] => (Array.isArray(answer) ? answer : [answer])

/** The endpoints that call server functions; they differ in how they wrap the result. */
export function functionServices(functions: Functions, salesFunctions: Functions): Record<string, Service> {
  const rowFunction = service(functionCall, (request, call) => rows(answerOf(functions, request, call)))

  // A procedure answers with one record as text, so a function that returns an array is refused
  // here.
  const procedure = service(functionCall, (request, call) => {
    const answer = answerOf(functions, request, call)
    return Array.isArray(answer) ? refuse(`${request.FuncName} 返回数据行，不是过程`) : JSON.stringify(answer)
  })

  return {
    'function/list': rowFunction,
    'function/list2': rowFunction,
    'function/salesdata': service(functionCall, (request, call) =>
      rows(answerOf(salesFunctions, request, call)),
    ),
    'function/single': service(functionCall, (request, call) => rows(answerOf(functions, request, call))[0]),
    'function/page': service(
      object({ ...call, PageIndex: id, PageSize: id }),
      ({ PageIndex, PageSize, ...request }, call) =>
        pageOf(rows(answerOf(functions, request, call)), PageIndex, PageSize),
    ),
    'function/procedure': procedure,
    'function/exec': procedure,
  }
}
