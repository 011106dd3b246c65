/*
 * Assembles the demo server: it fills the tables from the subjects, merges their services and
 * mounts them once for each page set, next to the legacy app. Data is built in a fixed order, with
 * staff first, then flows, master data, demo requests, views and each subject's demo rows. A
 * request to an office service passes the session check, is answered with the state of its page
 * set and leaves wrapped as accepted. Refusals thrown on the way are turned into answers by the
 * error handler.
 */
import { Hono } from 'hono'
import { addDemoRequests } from './demoRequests'
import { Files } from './server/files'
import { flowLists } from './server/functions/flowLists'
import { procedures } from './server/functions/procedures'
import { legacyServer } from './server/legacy'
import { pageSets, type SetName } from './server/pageSets'
import { accepted, ValidationError, Refusal, refused } from './server/responses'
import { readBody, type Service } from './server/service'
import { fileTransfers } from './server/services/files'
import { functionServices } from './server/services/functions'
import { logins } from './server/services/logins'
import { addressOf, officeServices, openServices } from './server/services/office'
import { platforms } from './server/services/platforms'
import { processServices } from './server/services/processes'
import { recordServices } from './server/services/records'
import { workflowServices } from './server/services/workflow'
import { Sessions } from './server/sessions'
import { mergeUnique, versionsOf, type Subject } from './server/subject'
import { Tables } from './server/tables'
import { Flows } from './server/workflow/flows'
import { todoOf } from './server/workflow/instance'
import { addStaff } from './subjects/organisation/staff'

/**
 * A subject is either a file directly in the folder or the index of a subfolder. Other files of a
 * subfolder, such as the staff module, have to be imported by name.
 */
const subjectFiles = import.meta.glob<Subject>(
  ['./subjects/*.ts', './subjects/*/index.ts', '!**/*.test.ts'],
  { eager: true, import: 'default' },
)

/** In the order of their paths, which decides the ids of the demo rows. */
const builtInSubjects = Object.values(subjectFiles)

function servicesOf(subjects: Subject[]): Record<string, Service> {
  // Functions are not services themselves: functionServices receives both merged maps, with the
  // sales functions separate from the rest.
  const functions = mergeUnique('function', [
    flowLists,
    procedures,
    ...subjects.map(({ functions }) => functions),
  ])
  const sales = mergeUnique(
    'function',
    subjects.map(({ salesFunctions }) => salesFunctions),
  )
  return mergeUnique('service', [
    recordServices,
    functionServices(functions, sales),
    workflowServices,
    processServices,
    officeServices,
    ...subjects.map(({ services }) => services),
  ])
}

export type Backend = ReturnType<typeof createBackend>

/** Creates the demo server with fresh data. Besides `fetch` it exposes its state to tests. */
export function createBackend(...further: Subject[]) {
  // Further subjects come last, so their data is added after that of the built-in ones.
  const subjects = [...builtInSubjects, ...further]
  const services = servicesOf(subjects)
  const fieldTypes = mergeUnique(
    'table',
    subjects.map(({ fieldTypes }) => fieldTypes),
  )
  const tables = new Tables()
  // The flows, the sessions and the firm below all hold this same list of people.
  const people = addStaff(tables)
  const versions = versionsOf(subjects.flatMap(({ flows = [] }) => flows))
  // Each page set has requests of its own, while versions, people and tables are shared.
  const flows: Record<SetName, Flows> = {
    views: new Flows(versions, people, tables),
    views_wf2: new Flows(versions, people, tables),
  }
  const files = new Files()
  const sessions = new Sessions(people)
  const firm = { people, tables, files, sessions }
  const { app: legacyApp, ...legacy } = legacyServer(firm, subjects)
  // Master data of all subjects is complete before the first demo callback runs, so demo rows may
  // build on another subject's master data.
  for (const { masterData } of subjects) masterData?.(firm)
  addDemoRequests({ ...flows, legacy: legacy.flows }, people)
  for (const [name, rows] of Object.entries(
    mergeUnique(
      'view',
      subjects.map(({ views }) => views),
    ),
  )) {
    // Registered as a function, so the rows are worked out when the view is called and not while
    // the server is being built.
    tables.views.set(name, () => rows(firm))
  }
  for (const { demo } of subjects) demo?.(firm)

  // Runs once for each page set. Sessions and files are the same objects in both, but every
  // subject's routes are created anew.
  const office = (name: SetName): Hono => {
    const app = new Hono()
    app.route('/', logins(sessions))
    app.route('/', fileTransfers(files, sessions))
    for (const { routes } of subjects) if (routes) app.route('/', routes(firm))
    // These services answer without looking for a session.
    for (const [path, answer] of Object.entries(openServices)) {
      app.post(path, async (context) => context.json(accepted(answer(await readBody(context)))))
    }
    for (const [path, answer] of Object.entries(services)) {
      app.post(path, async (context) => {
        // The session is checked before the body is read, so a call without a valid one gets 401
        // whatever it sent.
        const user = sessions.bearer(context.req.header('Authorization'))
        if (!user) return context.json(refused('授权过期,请重新登录'), 401)
        // Only set and flows depend on the page set under which the call came in.
        const call = { ...firm, user, set: pageSets[name], flows: flows[name], versions, fieldTypes }
        return context.json(accepted(await answer(await readBody(context), call)))
      })
    }
    return app
  }

  const app = new Hono().basePath('/office')
  app.route('/views', office('views'))
  app.route('/views_wf2', office('views_wf2'))
  app.route('/first', legacyApp)
  // An older server, which takes legacy tokens, counts the to-dos of both back ends.
  app.post('/oldsheets/appwfapi/api/gWorkflowCommon/GetWFCount', (context) => {
    const user = sessions.bearer(context.req.header('Authorization'), 'legacy')
    if (!user) return context.json(refused('授权过期,请重新登录'), 401)
    const count = (name: SetName) => flows[name].instances.filter((instance) => todoOf(instance, user)).length
    const counts = { toDoListCount: count('views'), unProessCount: count('views_wf2') }
    return context.json(accepted([{ processKey: '待办', ...counts }]))
  })
  app.get('/platform/:name', platforms)
  app.post('/address', async (context) => context.json({ address: addressOf(await readBody(context)) }))
  app.notFound((context) =>
    context.json(refused(`没有此服务：${context.req.method} ${context.req.path}`), 404),
  )
  // Both kinds of refusal keep the default status 200, so pages have to read the outcome from the
  // body. Any other error is thrown on.
  app.onError((error, context) => {
    if (error instanceof ValidationError)
      return context.json({ ...refused(error.message), errorCode: -99, executedModel: error.errors })
    if (error instanceof Refusal) return context.json(refused(error.message))
    throw error
  })

  return {
    fetch: async (request: Request) => app.fetch(request),
    tables,
    people,
    versions,
    flows,
    legacy,
    files,
  }
}
