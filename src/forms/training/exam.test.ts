/*
 * Opens the exam from a simulated to-do, answers its four questions and compares the stored answer
 * rows with what the screen shows. Answers are saved when the user leaves a question, submits it
 * or goes back, and a changed answer replaces its old rows. Most of the tests interrupt that cycle
 * with lost, refused or duplicated requests, or pass the paper to another handler, and then check
 * that each answer is stored once. The last ones cover the grouping of rows into questions and a
 * questionnaire that stays on the phone.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { SetName } from '../../../backend/server/pageSets'
import {
  expectWrites,
  fill,
  finishStep,
  inReach,
  openAsHandler,
  press,
  settled,
  reply,
  rowWith,
  screenText,
  visibleElements,
  sentTo,
  tickable,
  valueShown,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { toDoExtras } from '../../../tests/requests'
import { goBack } from '../../pages/back'
import { addChild, Page, stack } from '../../pages/pages'
import { questionsOf } from './parts/questions'

/**
 * Clicks each option once, so on a multiple choice question a second call with the same options
 * unticks them.
 */
async function tick(...options: string[]) {
  for (const option of options) (await vi.waitUntil(() => rowWith(option, tickable), 10_000)).click()
  await settled()
}
/**
 * Labels come in page order, whatever the order in which they were ticked.
 */
const ticked = () => visibleElements('label:has(:checked)').map((label) => label.innerText.trim())

/**
 * Numbers start at 1. The wait is needed because the list of questions appears some time after the
 * button is pressed.
 */
async function jumpTo(number: number) {
  await press('题目列表')
  await expect.poll(() => visibleElements('.menuitem')).not.toEqual([])
  visibleElements(`[data-index="${number}"]`)[0]!.click()
  await settled()
}

/** The demo's exam, opened from its to-do. */
async function exam(set: SetName = 'views') {
  const it = await phone()
  const request = it.backend.flows[set].instances.find(({ version }) => version.folder === 'qelpxks')!
  // Captured once, while the to-do is open. Tests that reuse it after the paper has been handed in
  // thereby open a stale to-do.
  const extras = toDoExtras(it.backend, request)
  const open = (given = extras) => it.open(`${set}/qelpxks/Examine1`, given)
  // Reads the table at each call, so the result reflects the writes made up to then.
  const rows = () => it.backend.tables.rows('oa_question_dtl')
  open()
  await press('startpxks')
  return { it, request, extras, open, rows, texts: () => rows().map(({ ask_jg }) => ask_jg) }
}

test.each(['views', 'views_wf2'] as const)(
  'a paper is answered, continued and handed in, in %s',
  async (set) => {
    const { it, request, rows, texts } = await exam(set)
    expect(screenText()).toContain('（单选题）阴凉库的温度不得高于多少？（本题20分）')
    const table = { TableName: 'oa_question_dtl', PKFieldName: 'oa_question_dtl_id' }
    const adds = (ask_jg: string, question_templet_item_mx_id: number) => {
      const BuzJSON = {
        ask_jg,
        question_templet_item_mx_id,
        oa_question_id: request.buzpkid,
        question_templet_item_id: 1,
      }
      return sentTo('record/add', { UseOAuthInfoToSave: true, BuzData: [{ ...table, BuzJSON }] })
    }
    await tick('10℃')
    await expectWrites(it, adds('10℃', 11), () => press('submitanser'))
    await tick('20℃')
    // Built before the button is pressed, because the first row still is the old answer then;
    // afterwards the new one has taken its place.
    const deletes = sentTo('record/batchdelete', {
      BuzData: [{ ...table, BuzPKID: rows()[0]!.oa_question_dtl_id }],
    })
    await expectWrites(it, [deletes, adds('20℃', 12)], () => press('next'))
    await tick('有效期', '批号')
    await press('next')
    // A 0 is an answer and gets a row, whereas a blank holding only a space gets none.
    await fill({ blank1: '0', blank2: ' ' })
    await goBack()
    expect(texts()).toEqual(['20℃', '批号', '有效期', '0'])

    await press('continuepxks')
    expect(ticked()).toEqual(['20℃'])
    // The restored answer equals the stored rows, so moving on writes nothing.
    await expectWrites(it, [], () => press('next'))
    expect(ticked()).toEqual(['批号', '有效期'])
    // Unticks both options. The question then has no answer, and its two rows are gone from the
    // final list.
    await tick('有效期', '批号')
    await press('next')
    expect(valueShown('blank1')).toBe('0')
    await press('next')
    await fill({ wtext: '立即上报' })
    // Stands in for the list of to-dos, whose refresh handler must run once when the paper is
    // handed in.
    const list = new Page('list', {}, 'toberead')
    list.events.freshlist = vi.fn()
    onTestFinished(addChild(list))
    await press('nextbtn')
    await tick('李静')
    await press('done')
    // Gives 0 once the stack is empty. While a page is still open it gives that page's text, which
    // a failed poll then prints.
    await expect.poll(() => stack.length && screenText()).toBe(0)
    expect(texts()).toEqual(['20℃', '0', '立即上报'])
    expect(it.bodies('flow/process')).toMatchObject([{ gonext: true, isagree: true, flow_commit: '' }])
    expect(list.events.freshlist).toHaveBeenCalledOnce()
  },
)

test('a paper that was handed in is read-only, from a list and from the stale to-do', async () => {
  const { it, request, extras, open } = await exam()
  await tick('20℃')
  await jumpTo(4)
  await press('nextbtn')
  await tick('李静')
  await press('done')
  // Other flows go on after the exam.
  request.status = '审批中'
  // The first form has just the flow's id, as from a list; the second is the to-do that has been
  // dealt with.
  for (const given of [{ flow_instanceid: request.instanceid }, extras]) {
    open(given)
    await press('查看试卷')
    await tick('30℃')
    expect(ticked()).toEqual(['20℃'])
    await expectWrites(it, [], () => jumpTo(4))
    expect(inReach('nextbtn')).toBeUndefined()
  }

  open()
  await settled()
  // The page can't tell whether the paper may still be changed when this lookup is lost, and it
  // must then show no questions at all.
  it.setResponse('flow/info', 'lose')
  await press('查看试卷')
  expect(visibleElements('fieldset')).toEqual([])
})

test('an open exam can be taken even if the server offers no step buttons', async () => {
  const { it, open, texts } = await exam()
  it.setResponse('flow/buttons', () => Response.json({ isSucceed: true, executedModel: { flowBtn: [] } }))
  // The page opened by the setup got its buttons already, so it has to be opened again to meet the
  // empty list.
  open()
  await press('startpxks')
  await tick('20℃')
  await press('next')
  expect(texts()).toEqual(['20℃'])
})

test('an open exam that was not opened from its to-do stores answers, but is not handed in', async () => {
  const { it, extras, open, texts } = await exam()
  // Without the to-do's id the flow can't be moved on, but the answers are still stored on the
  // way.
  open({ ...extras, flow_todolistid: '' })
  await press('startpxks')
  await tick('20℃')
  await jumpTo(4)
  await press('nextbtn')
  await tick('李静')
  await press('done')
  await reply('请从待办中打开试卷，再交卷')
  expect([texts(), it.bodies('flow/process')]).toEqual([['20℃'], []])
})

test.each([
  ['with answers', 'answer'],
  ['whose answers fail to load at first', 'refuse'],
] as const)('a later handler forwards a paper %s but changes nothing', async (_, mode) => {
  const { it, request, texts } = await exam()
  const [taking] = request.version.stages
  // Repeats the taking stage, so that the paper goes to a second handler who meets the same page.
  request.version = { ...request.version, stages: [taking!, taking!] }
  await tick('20℃')
  await jumpTo(4)
  await press('nextbtn')
  await tick('吴俊杰')
  await press('done')

  await openAsHandler(it, 'views/qelpxks/Examine1')
  it.setResponse('record/list', mode)
  await press('继续考试')
  // In the refused case the stored answers arrive only now, after the paper was opened. The tick
  // on 30℃ must give way to the first handler's 20℃ all the same.
  it.setResponse('record/list', 'answer')
  await tick('30℃')
  await press('next')
  await press('previous')
  expect(ticked()).toEqual(['20℃'])
  await jumpTo(4)
  await press('nextbtn')
  await finishStep()
  expect([texts(), request.status]).toEqual([['20℃'], '结束'])
})

test.each(['', '答：'])(
  'a paper that was sent on without answers is taken by its receiver, with "%s" in its answer box',
  async (initial) => {
    const { it, request, texts } = await exam()
    // Changes the text that the answer box starts with. With 答： the first handler stores that text
    // merely by sending the paper on; with an empty text nothing is stored.
    it.backend.tables.rows('question_templet_item_mx').at(-1)!.item_mx_memo = initial
    const [taking] = request.version.stages
    request.version = { ...request.version, stages: [taking!, taking!] }
    it.open('views/qelpxks/Examine1', toDoExtras(it.backend, request))
    await press('startpxks')
    await jumpTo(4)
    await press('nextbtn')
    await tick('吴俊杰')
    await press('done')

    await openAsHandler(it, 'views/qelpxks/Examine1')
    // A stored initial text makes the paper count as begun, so the button differs. It must not
    // count as another person's answer, or the receiver's tick would be ignored.
    await press(initial ? 'continuepxks' : 'startpxks')
    await tick('20℃')
    await press('next')
    expect(texts()).toEqual([initial, '20℃'].filter(Boolean))
  },
)

test.each([
  ['record/add', 'lose'],
  ['record/add', 'loseAnswer'],
  ['record/batchdelete', 'lose'],
  ['record/batchdelete', 'loseAnswer'],
] as const)('a changed answer is stored once with %s set to %s', async (service, mode) => {
  const { it, texts } = await exam()
  await tick('10℃')
  await press('submitanser')
  await tick('20℃')
  it.setResponse(service, mode)
  // With the list lost as well, the page can't find out whether its write arrived, so it has to
  // stay on the question.
  it.setResponse('record/list', 'lose')
  await press('next')
  expect(ticked()).toEqual(['20℃'])
  it.setResponse(service, 'answer')
  it.setResponse('record/list', 'answer')
  // If only the response to the add was lost, 20℃ is already stored, and a blind second write
  // would give two rows. If the request itself was lost, the row has to be written now.
  await press('next')
  expect(screenText()).toContain('第 2 / 4 题')
  expect(texts()).toEqual(['20℃'])
})

test('answers that had not loaded are fetched before anything is saved, and none is lost', async () => {
  const { it, texts } = await exam()
  await tick('20℃')
  await jumpTo(3)
  await fill({ blank1: '35', blank2: '70' })
  await goBack()
  it.setResponse('record/list', 'refuse')
  await press('continuepxks')
  await jumpTo(3)
  // The stored pair is 35 and 70, and only the second blank is typed again. The final rows must
  // combine the stored 35 with the new 75, which works only if the old rows are read before they
  // are replaced.
  await fill({ blank2: '75' })
  await press('previous')
  await reply('已保存的答案没有加载成功')
  it.setResponse('record/list', 'answer')
  await press('previous')
  expect(texts()).toEqual(['20℃', '35', '75'])
})

test('an answer that arrived twice is repaired before the paper ends its flow', async () => {
  const { it, request, rows, texts } = await exam()
  // With a single stage, handing in the paper ends its flow.
  request.version = { ...request.version, stages: request.version.stages.slice(0, 1) }
  await tick('20℃')
  await jumpTo(4)
  // Copies the stored answer behind the page's back, like an add request that arrived twice. The
  // page must look at the rows again before it hands in.
  it.backend.tables.insert('oa_question_dtl', 'oa_question_dtl_id', rows()[0]!)
  await press('nextbtn')
  await finishStep()
  expect(texts()).toEqual(['20℃'])
  expect(request.status).toBe('结束')
  expect(stack).toEqual([])
})

test('a paper whose submission is unconfirmed accepts no more answers', async () => {
  const { it, texts } = await exam()
  await jumpTo(4)
  await press('nextbtn')
  await tick('李静')
  // The submission reaches the server and only its answer is lost. The paper may be with the next
  // person by now, so the text typed afterwards must not be stored.
  it.setResponse('*', 'loseAnswer')
  await press('done')
  it.setResponse('*', 'answer')
  await fill({ wtext: '事后补写' })
  await press('submitanser')
  expect(texts()).toEqual([])
  expect(stack).toEqual([])
})

test('Enter leaves a blank', async () => {
  await exam()
  await jumpTo(3)
  visibleElements('[name=blank1]')[0]!.focus()
  await userEvent.keyboard('35{Enter}')
  expect([valueShown('blank1'), document.activeElement]).toEqual(['35', document.body])
})

const row = (id: number, slot: number, item_lx = '单选') => ({
  question_templet_item_id: id,
  question_templet_item_mx_id: slot,
  item_lx,
  item_mx_memo: '答：',
})

test('rows of unknown kind make no question, and the runs of one question share its answer', () => {
  // Question 1 comes in two runs, slots 1 and 2 and then slot 5. Both places show the same object,
  // which holds all three options, and the 判断 row between them is dropped, leaving three entries.
  const questions = questionsOf([row(1, 1), row(1, 2), row(2, 3, '判断'), row(3, 4, '主观'), row(1, 5)])
  expect(questions).toMatchObject([{ w: [{ id: 1 }, { id: 2 }, { id: 5 }] }, { wtext: '答：' }, { id: 1 }])
  expect(questions[2]).toBe(questions[0])
})

test('the questionnaire keeps its answers while the user moves, and sends nothing', async () => {
  const it = await phone()
  it.open('views/questionnaire/Qindex')
  await jumpTo(2)
  await fill({ wtext: '很好' })
  await press('next')
  // The step from question 2 leads to the last one, where no further step is offered.
  expect(inReach('next')).toBeUndefined()
  await press('submitanser')
  await press('previous')
  expect(valueShown('wtext')).toBe('很好')
  expect(it.sent).toEqual([])
})
