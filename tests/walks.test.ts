/*
 * Runs each scenario once per seed against a demo server, through a user who retries taps and
 * typing on a bad network. A scenario gets a Walk, drives the pages with its user, and then
 * compares the server's own tables, workflow instances and files with what the user entered. The
 * helpers above the scenarios start a request, pass it from handler to handler and collect its
 * photos. Expectations read live server data, so they must come after the step they check, and a
 * retry that was stored twice shows up as an extra row, opinion or instance.
 */
import { describe, expect, test } from 'vitest'
import { createBackend } from '../backend'
import { isEnded, isFinished, nextSteps, type Instance } from '../backend/server/workflow/instance'
import { stack } from '../src/pages/pages'
import { badNetwork } from './badNetwork'
import { inReach, openAsHandler, openNew, settled, rowWith } from './forms'
import { phone, type Phone } from './harness'
import { retryingUser, tap, type RetryingUser } from './retryingUser'
import { flowOf } from './requests'

/**
 * The main scenarios on a bad network. What the user was shown is checked against the demo server's data:
 * nothing is lost, duplicated, misreported or stuck. `WALKS=100 npx vitest run tests/walks` tries more seeds.
 */

interface Walk {
  it: Phone
  user: RetryingUser
  /**
   * The folder that page paths start with, 'views' or 'views_wf2'. The same scenario must work in
   * both.
   */
  set: string
  /** The rows added to a table since the walk began. */
  added(table: string): object[]
}

/**
 * Unfinished tasks are left out, so the list grows by one entry with each step taken, in the order
 * of the tasks.
 */
const opinionsOn = ({ tasks }: Instance) => tasks.filter(isFinished).map(({ flow_commit }) => flow_commit)

/** Opens a new request; returns a getter for the requests of its kind that have been started since. */
async function begin({ it, user }: Walk, form: string, saveButton = 'saveinfobtn') {
  const { flows } = flowOf(it.backend, form)!
  // Instances are remembered by identity before the form opens, so those already present are never
  // counted. The getter filters the current list at each call: it gives one entry after a first
  // save and none once that request is deleted.
  const earlier = new Set(flows.instances)
  await openNew(it, form)
  await user.sees(saveButton)
  return () => flows.instances.filter((instance) => !earlier.has(instance))
}

/** The current handler takes one step, which must be stored exactly once, with their opinion. */
async function handle({ it, user }: Walk, form: string, button: string, reader?: string) {
  const request = await openAsHandler(it, form)
  // This must be read before the step, because the same request object is read again afterwards
  // and has changed by then.
  const earlier = opinionsOn(request)
  // The text is numbered by the opinions already there, so it differs at each step. With two
  // finished tasks it is 第2条意见, and a repeated or lost opinion can't pass for another.
  const appIdea = `第${earlier.length}条意见`
  await user.types({ appIdea })
  await user.takesStep(button, reader)
  // Comparing the whole list catches a step stored twice (one entry too many), a lost one (one too
  // few) and a change to an earlier opinion.
  expect(opinionsOn(request)).toEqual([...earlier, appIdea])
}

async function approve(walk: Walk, form: string, request: Instance) {
  // Each pass must move the request on, or the loop would go on. It stops when no next step is
  // left or the request counts as ended; the final handler then closes it with another button and
  // names a reader.
  while (nextSteps(request).length && !isEnded(request)) await handle(walk, form, 'nextbtn')
  await handle(walk, form, 'overbtn', '周敏')
  expect(request.status).toBe('结束')
  // No service lists a request's readers, so one may be notified twice.
  expect([...new Set(request.readers.map(({ person }) => person.employee_name))]).toEqual(['周敏'])
}

/**
 * File records hold the request's key as text, hence the String() around buzpkid. The name filter
 * keeps only files whose real name contains "proof".
 */
const photosOf = ({ backend }: Phone, { buzpkid }: Instance) =>
  backend.files
    .list()
    .filter(({ form_id, file_realname }) => form_id === String(buzpkid) && /proof/.test(file_realname))

/**
 * The keys become the test titles. Expectations on lists use toMatchObject, which ignores extra
 * fields but still requires the same number of rows.
 */
const scenarios: Record<string, (walk: Walk) => Promise<void>> = {
  async 'a request with rows and a photo goes through a return to its readers'(walk) {
    const { it, user, set, added } = walk
    const form = `${set}/qelfeepay/Apply`
    const started = await begin(walk, form)
    await user.repeatUntilSuccess(/保存/, () => tap('saveinfobtn'))
    expect(started()).toHaveLength(1)
    const request = started()[0]!
    await user.opensTab('费用明细')
    await user.addsRow({ fee_dep: '误填' })
    const fee_dep = await user.addsRow({ fee_dep: '市场部', fee_je: '120' })
    await user.deletesRow('误填')
    // Two rows were added and one deleted, so exactly the second must remain, linked to the
    // request by its key.
    expect(added('oa_fee_sum_pay_dtl')).toMatchObject([{ fee_dep, oa_fee_sum_pay_id: request.buzpkid }])
    await user.opensTab('附件')
    await user.takesPhoto()
    await user.takesStep('nextbtn')
    await handle(walk, form, 'backbtn')
    expect(request.status).toBe('退回')

    await openAsHandler(it, form, 'qelfeepay/Apply')
    await user.opensTab('费用明细')
    await user.opensRow('编辑')
    await user.types({ fee_je: '95.5' })
    await user.opensTab('基本信息')
    await user.takesStep('nextbtn')
    await approve(walk, form, request)
    // The edit after the return must change the existing row from 120 to 95.5. A second row would
    // fail the length check.
    expect(added('oa_fee_sum_pay_dtl')).toMatchObject([{ fee_dep, fee_je: '95.5' }])
    expect(photosOf(it, request)).toHaveLength(1)
  },

  async 'a reimbursement claims its application, is paid, deleted, and releases it'(walk) {
    const { it, user, set, added } = walk
    const title = '浙江省区订货会费用申请'
    const { sp_file_id } = it.backend.tables.find('oa_sp_v', 'sp_caption', title)!
    // The row object is kept and read again later, so its approvestatus shows what saving and
    // deleting the reimbursement do to the application.
    const application = it.backend.tables.get('oa_fee_apply', 'oa_fee_apply_id', sp_file_id)
    const started = await begin(walk, `${set}/qelfybx/Apply`, 'feiyongmingxibtn')
    await user.picks('xglc', title)
    const wipe_memo = await user.saves('feiyongmingxibtn', 'wipe_memo')
    await user.repeatUntil(
      () => tap('feiyongmingxibtn'),
      () => !rowWith('保存未完成', '.van-tag'),
    )
    expect(added('oa_fee_wipe')).toMatchObject([{ wipe_memo, oa_fee_apply_caption: title }])
    // Saving claims the application, which sets its status to -1. Deleting the reimbursement below
    // must bring it back to 6, or it would stay claimed.
    expect([started().length, application.approvestatus]).toEqual([1, -1])

    await user.opensTab('支付明细')
    const bank_name = await user.addsRow({ bank_name: '工商银行', pay_je: '1260.5' })
    expect(added('oa_fee_wipe_pay_dtl')).toMatchObject([{ bank_name, pay_je: '1260.5' }])
    await user.opensTab('其它')
    const use_memo = await user.saves('edit-savebtn', 'use_memo')
    // Both memos are expected in one row: saving the second tab must neither create another
    // reimbursement nor wipe the first tab's memo.
    expect(added('oa_fee_wipe')).toMatchObject([{ wipe_memo, use_memo }])

    await user.takesStep('Delbtn')
    expect([started().length, application.approvestatus]).toEqual([0, 6])
  },

  async 'a request that goes back takes a correction along'(walk) {
    const { it, user, set, added } = walk
    const form = `${set}/qelwcsq/Apply`
    const started = await begin(walk, form)
    await user.types({ out_area: '杭州', out_date: '2026-12-30', out_memo: '拜访客户' })
    const out_area = await user.saves('saveinfobtn', 'out_area')
    await user.takesStep('nextbtn')
    await openAsHandler(it, form)
    // The correction is typed but not saved by itself, so the step back has to carry it to the
    // server. The check on out_memo below fails if only the status changes.
    await user.types({ out_memo: '拜访客户，请写明医院' })
    await user.takesStep('backbtn')
    expect(started()).toMatchObject([{ status: '退回' }])
    expect(added('oa_hr_out')).toMatchObject([{ out_area, out_memo: '拜访客户，请写明医院' }])
  },

  async 'a legacy request'(walk) {
    const { it, user, set, added } = walk
    const form = `${set}/wcsq/Apply`
    const started = await begin(walk, form)
    await user.types({ out_area: '杭州', out_date: '2026-12-30 09:00', out_memo: '拜访客户' })
    const out_area = await user.saves('saveinfobtn', 'out_area')
    expect(added('oa_hr_out')).toMatchObject([{ out_area }])
    await user.opensTab('附件')
    await user.takesPhoto()
    await user.opensTab('基本信息')
    // This replaces the saved memo after a visit to another tab, again without a save, so the next
    // step must send the new text along with the fields saved before.
    await user.types({ out_memo: '送样品' })
    await user.takesStep('nextbtn')
    expect(started()).toMatchObject([{ status: '审批中' }])
    await approve(walk, form, started()[0]!)
    expect(added('oa_hr_out')).toMatchObject([{ out_area, out_memo: '送样品' }])
    expect(photosOf(it, started()[0]!)).toHaveLength(1)
  },

  async 'a visit with a row and a photo is ended'(walk) {
    const { it, user, set, added } = walk
    const started = await begin(walk, `${set}/qelkhbfjl/Apply`)
    await user.picks('zdmc', '仁和药店', 'unit_name')
    await user.types({ visit_result: '已达成', client_idea: '价格偏高', market_memo: '竞品在做买赠' })
    const visit_result = await user.saves('saveinfobtn', 'visit_result')
    const gx_memo = await user.addsRow({ gx_memo: '店员首推' }, 'addgx')
    await user.takesPhoto('takephoto')
    await user.types({ client_idea: '要求退换' })
    await user.takesStep('nextbtn')
    // This flow has no approval: a single step takes the request straight to its end, so no
    // handler is opened.
    expect(started()).toMatchObject([{ status: '结束' }])
    expect(added('oa_client_visit')).toMatchObject([{ visit_result, client_idea: '要求退换' }])
    expect(added('oa_client_visit_gx')).toMatchObject([{ gx_memo }])
    expect(photosOf(it, started()[0]!)).toHaveLength(1)
  },

  async "a customer's file is created, gets a row, and is deleted"({ it, user, set, added }) {
    await openNew(it, `${set}/${set === 'views' ? 'person' : 'qelkhzl'}/Apply`)
    await user.sees('saveinfobtn')
    await user.picks('zdmc', '杭州市第一人民医院')
    await user.picks('grxxpicker', 'A级')
    await user.types({ client_name: '欧阳', borth_date: '1980-05-20' })
    const client_name = await user.saves('saveinfobtn', 'client_name')
    await user.opensTab('家庭成员')
    const name1 = await user.addsRow({ name1: '欧阳小满' })
    expect([added('pub_client'), added('pub_client_family')]).toMatchObject([[{ client_name }], [{ name1 }]])
    // The family tab was open, so the first tab being selected again is the sign that the deletion
    // went through.
    await user.repeatUntil(
      () => tap('delKHbtn'),
      () => rowWith('基本信息', '[role=tab][aria-selected=true]'),
    )
    // The family row must go together with its customer, so both tables are back to their starting
    // length.
    expect([added('pub_client'), added('pub_client_family')]).toEqual([[], []])
  },

  async 'a message with a photo'({ it, user, set, added }) {
    const box = it.open(`${set}/Newxunhu`)
    await user.repeatUntil(
      () => tap('回复'),
      () => inReach('content'),
    )
    await user.types({ content: '好的，明天送到' })
    await user.takesPhoto()
    await user.repeatUntilSuccess(/已发送/, () => tap('done'))
    expect(added('oa_chat_msg')).toMatchObject([{ content: '好的，明天送到' }])
    // Only the page opened at the start may remain: the writing page has to close once, despite
    // repeated taps.
    expect(stack).toEqual([box])
  },
}

/** Odd seeds walk in one page set, even ones in the other. */
const seeds = import.meta.env.WALKS
  ? Array.from({ length: Number(import.meta.env.WALKS) }, (_, seed) => seed)
  : [7, 10]

/**
 * A fresh backend serves as the baseline for row counts. This relies on every backend starting
 * with the same rows and on new ones being appended: with 5 rows here and 6 in a walk, slice(5)
 * gives the added one.
 */
const untouched = createBackend().tables

describe.each(Object.entries(scenarios))('%s', (_, scenario) => {
  test.each(seeds)('seed %i', async (seed) => {
    const it = await phone()
    const added = (table: string) => it.backend.tables.rows(table).slice(untouched.rows(table).length)
    const network = badNetwork(seed)
    const user = retryingUser(network)
    try {
      // Seed 7 is odd and walks in 'views', seed 10 is even and walks in 'views_wf2', so the two
      // default seeds cover both sets.
      await scenario({ it, user, set: seed % 2 ? 'views' : 'views_wf2', added })
    } finally {
      // Only a test that fails shows what it has logged.
      console.log(user.transcript())
      // The next walk must not wait for a response of this one.
      while (network.catchUp()) await settled()
    }
  })
})
