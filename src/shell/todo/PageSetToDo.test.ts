/*
 * Tests the request lists of the page sets against a simulated back end whose flow instances the
 * tests remove or change directly. Rows on screen show the result, and recorded request bodies
 * show which lists were queried and with what paging. Other tests cover scrolling, a failed user
 * lookup and the urgency toggle. Events are fired at pages on the stack, as a form would do after
 * handling a request.
 */
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answer, button, control, phone } from '../../../tests/harness'
import { findPage, fire, stack } from '../../pages/pages'

const tab = (name: string) => screen.getByRole('tab', { name })
const rows = () => screen.getByRole('button', { name: /流程步骤/ })
/**
 * Polls, since the rows arrive after the page has opened; a count of 0 also waits for old rows to
 * vanish.
 */
const lists = (count: number) => expect.poll(() => rows().elements()).toHaveLength(count)

/** The button is hidden until its row is swiped aside. */
const toggle = () => (button('急').first().element() as HTMLElement).click()

/**
 * The part of a list request that the tests read. Parameters are a list of name and value pairs,
 * so they are looked up by name.
 */
interface Call {
  FuncName: string
  FucParms: { FieldName: string; FieldValue: unknown }[]
}
/** The function, post, status and page of each list request. */
const queriesOf = (bodies: unknown[]) =>
  (bodies as Call[]).map(({ FuncName, FucParms }) => [
    FuncName,
    ...['in_employeestationid', 'in_flow_status', 'in_pageindex', 'in_pagesize'].flatMap(
      (name) => FucParms.find(({ FieldName }) => FieldName === name)?.FieldValue ?? [],
    ),
  ])

test('the frame of the second back end counts and lists its pending requests', async () => {
  const it = await phone({ account: 'A002' })
  // The queries carry the user's post, so the expected value is taken from the same back end that
  // serves it.
  const post = it.backend.people.find(({ employee_no }) => employee_no === 'A002')?.station_id
  it.open('views_wf2/main')
  const toDo = screen.getByCSS('[data-tab=toberead]')
  await expect.element(toDo).toHaveTextContent(/^2\s*待办$/)
  await toDo.click()
  await lists(2)
  // One first page for each of the four lists, in tab order. Only the two queries for the user's
  // own requests have a status, 9 and -3; where it is absent, `queriesOf` leaves it out, which
  // makes those rows shorter.
  const reading = [
    ['pro_bbsp_getmytodolist_paging2', post, 0, 10],
    ['pro_bbsp_getmytemplist_paging', post, 9, 0, 10],
    ['pro_bbsp_getmytemplist_paging', post, -3, 0, 10],
    ['pro_bbsp_getmydonelistpaging', post, 0, 10],
  ]
  expect(queriesOf(it.bodies('function/list'))).toEqual(reading)

  await screen.getByRole('button', { name: '陈晓雯的考勤拜访申诉' }).click()
  expect(stack.at(-1)).toMatchObject({ path: 'views_wf2/qelbfkqss/Examine', id: 'qelbfkqss/Examine' })
  // Removes one of the two requests while its form is open, as if it had been handled there.
  it.backend.flows.views_wf2.instances.pop()
  fire(findPage('toberead'), 'freshlist')
  // Skips the four requests of the first load. The event must repeat all four lists, because the
  // badge and every tab may have changed.
  await expect.poll(() => queriesOf(it.bodies('function/list').slice(4))).toEqual(reading)
  stack.at(-1)?.close()
  await lists(1)
  await expect.element(toDo).toHaveTextContent(/^1\s*待办$/)
})

test.each(['views', 'views_wf2'])('%s lists and opens the requests of the second back end', async (set) => {
  const it = await phone({ account: 'A002' })
  const { views, views_wf2 } = it.backend.flows
  // With the first back end emptied, both rows must come from the second, whichever page set is
  // open.
  views.instances.splice(0)
  it.open(`${set}/Newtoberead`)
  await lists(2)
  await screen.getByRole('button', { name: '陈晓雯的考勤拜访申诉' }).click()
  await expect.element(control('nextbtn')).toBeVisible()
  stack.at(-1)?.close()
  views_wf2.instances.splice(0)
  fire(stack.at(-1), 'freshlist')
  await lists(0)
})

test('a list keeps its scroll position while another tab is open', async () => {
  const it = await phone()
  const Data = Array.from({ length: 10 }, (_, at) => ({ flow_title: `申请${at}号` }))
  // Each tab gets the same ten rows, so the tabs differ in nothing but their scroll position.
  it.setResponse('function/list', () =>
    Response.json({
      isSucceed: true,
      executedModel: [{ out_result: { IsSucceed: true, ExecutedModel: { Data } } }],
    }),
  )
  it.open('views/Newtoberead')
  await lists(10)
  const tenth = rows().nth(9)
  tenth.element().scrollIntoView()
  await tab('流程查询').click()
  await expect.element(tenth).not.toBeInViewport()
  await tab('待办工作').click()
  await expect.element(tenth).toBeInViewport()
})

test('no list loads while the user is unknown, until a retry', async () => {
  const it = await phone({ account: 'A002' })
  // The list queries need the post from the user's record, so none can be sent while this lookup
  // is refused.
  it.setResponse('user/info', 'refuse')
  it.open('views_wf2/Newtoberead')
  await answer('服务器拒绝')
  expect(it.bodies('function/list')).toEqual([])
  it.setResponse('user/info', 'answer')
  await button('重新加载').click()
  await lists(2)
})

test('an applicant makes a request urgent and undoes it', async () => {
  const it = await phone({ account: 'A001' })
  it.open('views_wf2/Newtoberead')
  await tab('流程查询').click()
  await expect.element(rows()).toBeVisible()
  // This is the back end's own object, so its level shows what the server stored, not only what
  // the page displays.
  const request = it.backend.flows.views_wf2.instances.find(({ creator }) => creator.employee_no === 'A001')
  // The order matters: the first round raises the level from 0 to 2, and only then does the second
  // get the question about undoing.
  for (const [question, level] of [
    ['您确定加急吗？', 2],
    ['您确定撤销加急吗？', 0],
  ] as const) {
    toggle()
    await answer(question, '是')
    await answer('办理成功！')
    expect(request?.emergency_levelid).toBe(level)
  }
  it.setResponse('function/procedure', 'refuse')
  toggle()
  await answer('您确定加急吗？', '是')
  await answer('服务器拒绝')
  // The same question as before shows that the refused attempt did not mark the row as urgent.
  toggle()
  await answer('您确定加急吗？', '否')

  // Any level above 0 counts as urgent, so 1 must be highlighted as well.
  request!.emergency_levelid = 1
  await it.signIn('A002')
  // Drops the applicant's pages, so that the page opened next is the only one and belongs to the
  // new user.
  stack.splice(0)
  it.open('views_wf2/Newtoberead')
  const waiting = screen.getByRole('button', { name: '陈晓雯的考勤拜访申诉' })
  await expect.element(waiting).toHaveStyle({ backgroundColor: 'rgb(255, 140, 105)' })
})

test("the workflow engine's own endpoints return the same lists", async () => {
  const it = await phone({ account: 'A002' })
  it.open('views_wf2/Newtoberead_bak')
  await lists(2)
  expect(it.bodies('flow/todo')).toEqual([{ pageindex: 1, pagesize: 10 }])
  // The engine's paging starts at 1 for the to-dos and drafts but at 0 for the user's submitted
  // requests. `toMatchObject` ignores the empty filters that are sent along.
  expect(it.bodies('flow/own')).toMatchObject([
    { model: { flow_status: 9, emergency_levelid: 0 }, pageindex: 1, pagesize: 10 },
    { model: { flow_status: -3 }, pageindex: 0, pagesize: 10 },
  ])
})
