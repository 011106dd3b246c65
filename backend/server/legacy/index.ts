/*
 * Assembles the Hono app for the legacy pages from the modules and services of the subjects. The
 * modules yield both the flow versions and the controller services, and one `Flows` object is
 * shared by all requests. Services behind `answerWith` get the firm's data, the logged-in user,
 * the flows and the versions as their call.
 */
import { Hono, type Context } from 'hono'
import { legacyRelease } from '../release'
import { Refusal, refused } from '../responses'
import { readBody, type Firm } from '../service'
import { mergeUnique, versionsOf, type Subject } from '../subject'
import { hashOf } from '../tables'
import { usualChain } from '../workflow/approvalChains'
import { Flows } from '../workflow/flows'
import { flowsOf } from '../workflow/versions'
import type { LegacyService } from './call'
import { controllers } from './controllers'
import type { Module } from './module'
import { officeQueries, officeServices } from './office'
import { transfers } from './transfers'
import { workflowQueries, workflowServices } from './workflow'

/** Each module has a flow type of its own, named by its `appTID`. */
const flowType = ({ appTID, title, controller, approvalChain = usualChain, ...form }: Module) =>
  flowsOf(appTID, approvalChain, [{ ...form, id: hashOf(appTID), name: title, folder: controller }])

/** A refusal carries its message under every name that the clients of the various services read. */
const refusal = (message: string) => ({
  ...refused(message),
  success: false,
  status: false,
  mes: message,
  msg: message,
})

/** The server of the legacy pages, with its own logins and its own flows. */
export function legacyServer(firm: Firm, subjects: Subject[]) {
  // A subject without modules of its own contributes none.
  const modules = subjects.flatMap(({ modules = [] }) => modules)
  const versions = versionsOf(modules.flatMap(flowType))
  const flows = new Flows(versions, firm.people, firm.tables)
  const app = new Hono()
  // These routes get the sessions themselves and don't pass through `answerWith`.
  app.route('/', transfers(firm.files, firm.sessions, firm.people))

  // Answers without a login; an unknown question gets an empty string.
  app.get('/webapi/api/UpdateVersion/:question', (context) =>
    context.json(legacyRelease[context.req.param('question')] ?? ''),
  )

  const answerWith =
    (service: LegacyService, read: (context: Context) => unknown) => async (context: Context) => {
      // The login must be of the legacy kind: a token from the page sets' login gets 401 here.
      const user = firm.sessions.bearer(context.req.header('Authorization'), 'legacy')
      if (!user) return context.json(refusal('授权过期,请重新登录'), 401)
      // The body is read after the login check, so a request without a login gets 401 whatever it
      // sends.
      return context.json(await service(await read(context), { ...firm, user, flows, versions }))
    }
  const services = mergeUnique('path', [
    officeServices,
    workflowServices,
    controllers(modules),
    ...subjects.map(({ legacyServices }) => legacyServices),
  ])
  const queries = mergeUnique('path', [officeQueries, workflowQueries])
  for (const [path, service] of Object.entries(services)) {
    app.post(`/WebAPI/api/${path}`, answerWith(service, readBody))
  }
  for (const [path, service] of Object.entries(queries)) {
    // Queries take their input from the address, so their fields arrive as strings.
    app.get(
      `/WebAPI/api/${path}`,
      answerWith(service, ({ req }) => req.query()),
    )
  }
  app.onError((error, context) => {
    // A refusal goes out with the default status 200, and clients tell it by its fields; a missing
    // login, by contrast, has status 401. Other errors are thrown on.
    if (error instanceof Refusal) return context.json(refusal(error.message))
    throw error
  })
  // The flows and versions are handed out with the app, so the caller can work on the same state
  // as the requests.
  return { app, flows, versions }
}
