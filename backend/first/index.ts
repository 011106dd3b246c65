/*
 * Builds the Hono app that answers the first generation's pages. firstGeneration creates one Flows
 * for the app's lifetime, mounts the file transfers and registers the service tables, most under
 * POST and the queries under GET. A request passes through answerWith, which finds the user by the
 * bearer token, reads the input and calls the service with the firm, user, flows and versions.
 * Refusals thrown on the way are turned into answers by the error handler.
 */
import { Hono, type Context } from 'hono'
import { accepted, Refusal, refused } from '../answer'
import type { Files } from '../files'
import type { Person } from '../firm/people'
import { firstRelease } from '../firm/release'
import { readBody } from '../service'
import type { Sessions } from '../sessions'
import type { Tables } from '../tables'
import { Flows } from '../workflow/flows'
import { flowsOf, usualRoad } from '../workflow/versions'
import { budgetServices } from './budgets'
import type { FirstService } from './call'
import { customerServices } from './customers'
import { messageServices } from './messages'
import { modules } from './modules'
import { noticeServices } from './notices'
import { officeQueries, officeServices } from './office'
import { organisationServices } from './organisation'
import { punchServices } from './punches'
import { salesServices } from './sales'
import { stockServices } from './stock'
import { transfers } from './transfers'
import { workflowQueries, workflowServices } from './workflow'

/**
 * Paths come from controller and member name, such as wcsq/getdetail. The wrapper passes the
 * module along, so that shared members like load know which table and key to work on.
 */
const moduleServices = Object.fromEntries(
  modules.flatMap((module) =>
    Object.entries(module.members).map(([name, member]): [string, FirstService] => [
      `${module.controller}/${name}`,
      (body, call) => accepted(member(body, call, module)),
    ]),
  ),
)

/** Each module has a flow type of its own, named by its `appTID`. */
const flowTypes = () =>
  modules.flatMap(({ appTID, title, controller, ...form }, at) =>
    flowsOf(appTID, usualRoad, [{ ...form, id: 501 + at, name: title, folder: controller }]),
  )

/** A refusal carries its message under every name that the clients of the various services read. */
const refusal = (message: string) => ({
  ...refused(message),
  success: false,
  status: false,
  mes: message,
  msg: message,
})

interface Firm {
  people: Person[]
  tables: Tables
  files: Files
  sessions: Sessions
}

/** The server of the first generation's pages, with its own logins and its own flows. */
export function firstGeneration(firm: Firm): Hono {
  // The four modules get form ids 501 to 504 by their order, so a module put in between shifts the
  // ids after it.
  const versions = flowTypes()
  const flows = new Flows(versions, firm.people, firm.tables)
  const app = new Hono()
  app.route('/', transfers(firm.files, firm.sessions, firm.people))

  // Answered without a login; an unknown question gets an empty string.
  app.get('/webapi/api/UpdateVersion/:question', (context) =>
    context.json(firstRelease[context.req.param('question')] ?? ''),
  )

  const answerWith =
    (service: FirstService, read: (context: Context) => unknown) => async (context: Context) => {
      // The session is looked up before the body is read, so a request without a valid one ends
      // here with 401.
      const user = firm.sessions.bearer(context.req.header('Authorization'), 'first')
      if (!user) return context.json(refusal('授权过期,请重新登录'), 401)
      return context.json(await service(await read(context), { ...firm, user, flows, versions }))
    }
  // With equal paths the later table would win, so paths must differ between the tables.
  for (const [path, service] of Object.entries({
    ...officeServices,
    ...budgetServices,
    ...organisationServices,
    ...salesServices,
    ...customerServices,
    ...stockServices,
    ...messageServices,
    ...noticeServices,
    ...workflowServices,
    ...punchServices,
    ...moduleServices,
  })) {
    app.post(`/WebAPI/api/${path}`, answerWith(service, readBody))
  }
  // Query parameters arrive as strings, unlike the values in a JSON body.
  for (const [path, service] of Object.entries({ ...officeQueries, ...workflowQueries })) {
    app.get(
      `/WebAPI/api/${path}`,
      answerWith(service, ({ req }) => req.query()),
    )
  }
  app.onError((error, context) => {
    // Sent with the default status 200, so clients must look into the body to notice a refusal.
    // Other errors are thrown on.
    if (error instanceof Refusal) return context.json(refusal(error.message))
    throw error
  })
  return app
}
