import { Hono } from 'hono'
import { accepted, FaultyFields, Refusal, refused } from './answer'
import { Files } from './files'
import { firstGeneration } from './first'
import { furnish } from './firm/data'
import { addMessages } from './firm/messages'
import { publishNotices } from './firm/notices'
import { employ } from './firm/people'
import { fileRequests } from './firm/requests'
import { commonFunctions, commonSalesFunctions } from './functions'
import { pageSets, type SetName } from './pagesets'
import { readBody, type Service } from './service'
import { accountServices, platforms } from './services/account'
import { attendanceServices } from './services/attendance'
import { fileTransfers } from './services/files'
import { functionServices } from './services/functions'
import { logins } from './services/logins'
import { messageServices } from './services/messages'
import { documents, noticeServices } from './services/notices'
import { addressOf, officeServices, openServices } from './services/office'
import { processServices } from './services/processes'
import { recordServices } from './services/records'
import { workflowServices } from './services/workflow'
import { Sessions } from './sessions'
import { joined, versionsOf, type Subject } from './subject'
import { Tables } from './tables'
import { Flows } from './workflow/flows'

const shippedSubjects = Object.values(
  import.meta.glob<Subject>(['./subjects/*.ts', '!**/*.test.ts'], { eager: true, import: 'default' }),
)

function servicesOf(subjects: Subject[]): Record<string, Service> {
  const functions = joined('function', [...commonFunctions, ...subjects.map(({ functions }) => functions)])
  const sales = joined('function', [
    ...commonSalesFunctions,
    ...subjects.map(({ salesFunctions }) => salesFunctions),
  ])
  return joined('service', [
    recordServices,
    functionServices(functions, sales),
    workflowServices,
    processServices,
    attendanceServices,
    officeServices,
    accountServices,
    messageServices,
    noticeServices,
    ...subjects.map(({ services }) => services),
  ])
}

export type Backend = ReturnType<typeof createBackend>

/** A fresh firm behind its servers. What stands beside `fetch` is its state, for tests to look at and set up. */
export function createBackend(...further: Subject[]) {
  const subjects = [...shippedSubjects, ...further]
  const services = servicesOf(subjects)
  const fieldTypes = joined(
    'table',
    subjects.map(({ fieldTypes }) => fieldTypes),
  )
  const tables = new Tables()
  const people = employ(tables)
  furnish(tables, people)
  const versions = versionsOf(subjects.flatMap(({ flows = [] }) => flows))
  const flows: Record<SetName, Flows> = {
    views: new Flows(versions, people, tables),
    views_wf2: new Flows(versions, people, tables),
  }
  const files = new Files()
  const sessions = new Sessions(people)
  const firm = { people, tables, files, sessions }
  const { app: firstServer, ...first } = firstGeneration(firm, subjects)
  addMessages(tables, people, files)
  publishNotices(tables, people, files)
  fileRequests({ ...flows, first: first.flows }, people)
  for (const [name, rows] of Object.entries(
    joined(
      'view',
      subjects.map(({ views }) => views),
    ),
  )) {
    tables.views.set(name, () => rows(firm))
  }
  for (const { demo } of subjects) demo?.(firm)
  const sets = pageSets()

  const office = (name: SetName): Hono => {
    const app = new Hono()
    app.route('/', logins(sessions))
    app.route('/', fileTransfers(files, sessions))
    app.route('/', documents(tables, sessions))
    for (const { routes } of subjects) if (routes) app.route('/', routes(firm))
    for (const [path, answer] of Object.entries(openServices)) {
      app.post(path, async (context) => context.json(accepted(answer(await readBody(context)))))
    }
    for (const [path, answer] of Object.entries(services)) {
      // The counts come from an older server, which the first generation's logins open.
      const access = path === 'flow/counts' ? 'first' : 'access'
      app.post(path, async (context) => {
        const user = sessions.bearer(context.req.header('Authorization'), access)
        if (!user) return context.json(refused('授权过期,请重新登录'), 401)
        const call = { ...firm, user, set: sets[name], flows: flows[name], versions, fieldTypes }
        return context.json(accepted(await answer(await readBody(context), call)))
      })
    }
    return app
  }

  const app = new Hono().basePath('/office')
  app.route('/views', office('views'))
  app.route('/views_wf2', office('views_wf2'))
  app.route('/first', firstServer)
  app.get('/platform/:name', platforms)
  app.post('/address', async (context) => context.json({ address: addressOf(await readBody(context)) }))
  app.notFound((context) =>
    context.json(refused(`没有此服务：${context.req.method} ${context.req.path}`), 404),
  )
  app.onError((error, context) => {
    if (error instanceof FaultyFields)
      return context.json({ ...refused(error.message), errorCode: -99, executedModel: error.faults })
    if (error instanceof Refusal) return context.json(refused(error.message))
    throw error
  })

  return {
    fetch: async (request: Request) => app.fetch(request),
    tables,
    people,
    versions,
    flows,
    first,
    files,
    sets,
  }
}
