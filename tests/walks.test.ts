import { describe, expect, test } from 'vitest'
import { createBackend } from '../backend'
import { isEnded, isFinished, nextSteps, type Instance } from '../backend/server/workflow/instance'
import { stack } from '../src/pages/pages'
import { badNetwork } from './badNetwork'
import { inReach, openAsHandler, openNew, quiet, rowWith } from './forms'
import { phone, type Phone } from './harness'
import { patient, tap, type Patient } from './retryingUser'
import { flowOf } from './requests'

/**
 * The main roads on a bad network. What the user was told is held against what the back end holds:
 * nothing is lost, doubled, told wrongly or stuck. `WALKS=100 npx vitest run tests/walks` tries more seeds.
 */

interface Walk {
  it: Phone
  he: Patient
  set: string
  /** What has come into a table since the walk began. */
  added(table: string): object[]
}

const opinionsOn = ({ tasks }: Instance) => tasks.filter(isFinished).map(({ flow_commit }) => flow_commit)

/** Opens a new request; gives the requests of its kind that have been started since. */
async function begin({ it, he }: Walk, form: string, saveButton = 'saveinfobtn') {
  const { flows } = flowOf(it.backend, form)!
  const earlier = new Set(flows.instances)
  await openNew(it, form)
  await he.sees(saveButton)
  return () => flows.instances.filter((instance) => !earlier.has(instance))
}

/** The present handler opens the request and takes one step, which the back end has once, with his opinion. */
async function handle({ it, he }: Walk, form: string, button: string, reader?: string) {
  const request = await openAsHandler(it, form)
  const earlier = opinionsOn(request)
  const appIdea = `第${earlier.length}条意见`
  await he.types({ appIdea })
  await he.takes(button, reader)
  expect(opinionsOn(request)).toEqual([...earlier, appIdea])
}

async function approve(walk: Walk, form: string, request: Instance) {
  while (nextSteps(request).length && !isEnded(request)) await handle(walk, form, 'nextbtn')
  await handle(walk, form, 'overbtn', '周敏')
  expect(request.status).toBe('结束')
  // No service tells who has got a request, so a reader may get it twice.
  expect([...new Set(request.readers.map(({ person }) => person.employee_name))]).toEqual(['周敏'])
}

const photosOf = ({ backend }: Phone, { buzpkid }: Instance) =>
  backend.files
    .list()
    .filter(({ form_id, file_realname }) => form_id === String(buzpkid) && /proof/.test(file_realname))

const roads: Record<string, (walk: Walk) => Promise<void>> = {
  async 'a request with rows and a photo goes through a return to its readers'(walk) {
    const { it, he, set, added } = walk
    const form = `${set}/qelfeepay/Apply`
    const started = await begin(walk, form)
    await he.achieve(/保存/, () => tap('saveinfobtn'))
    expect(started()).toHaveLength(1)
    const request = started()[0]!
    await he.turnsTo('费用明细')
    await he.addsRow({ fee_dep: '误填' })
    const fee_dep = await he.addsRow({ fee_dep: '市场部', fee_je: '120' })
    await he.deletesRow('误填')
    expect(added('oa_fee_sum_pay_dtl')).toMatchObject([{ fee_dep, oa_fee_sum_pay_id: request.buzpkid }])
    await he.turnsTo('附件')
    await he.takesPhoto()
    await he.takes('nextbtn')
    await handle(walk, form, 'backbtn')
    expect(request.status).toBe('退回')

    await openAsHandler(it, form, 'qelfeepay/Apply')
    await he.turnsTo('费用明细')
    await he.opensRow('编辑')
    await he.types({ fee_je: '95.5' })
    await he.turnsTo('基本信息')
    await he.takes('nextbtn')
    await approve(walk, form, request)
    expect(added('oa_fee_sum_pay_dtl')).toMatchObject([{ fee_dep, fee_je: '95.5' }])
    expect(photosOf(it, request)).toHaveLength(1)
  },

  async 'a reimbursement claims its application, is paid, deleted, and releases it'(walk) {
    const { it, he, set, added } = walk
    const title = '浙江省区订货会费用申请'
    const { sp_file_id } = it.backend.tables.find('oa_sp_v', 'sp_caption', title)!
    const application = it.backend.tables.get('oa_fee_apply', 'oa_fee_apply_id', sp_file_id)
    const started = await begin(walk, `${set}/qelfybx/Apply`, 'feiyongmingxibtn')
    await he.picks('xglc', title)
    const wipe_memo = await he.saves('feiyongmingxibtn', 'wipe_memo')
    await he.insist(
      () => tap('feiyongmingxibtn'),
      () => !rowWith('保存未完成', '.van-tag'),
    )
    expect(added('oa_fee_wipe')).toMatchObject([{ wipe_memo, oa_fee_apply_caption: title }])
    expect([started().length, application.approvestatus]).toEqual([1, -1])

    await he.turnsTo('支付明细')
    const bank_name = await he.addsRow({ bank_name: '工商银行', pay_je: '1260.5' })
    expect(added('oa_fee_wipe_pay_dtl')).toMatchObject([{ bank_name, pay_je: '1260.5' }])
    await he.turnsTo('其它')
    const use_memo = await he.saves('edit-savebtn', 'use_memo')
    expect(added('oa_fee_wipe')).toMatchObject([{ wipe_memo, use_memo }])

    await he.takes('Delbtn')
    expect([started().length, application.approvestatus]).toEqual([0, 6])
  },

  async 'a request of the first generation'(walk) {
    const { it, he, set, added } = walk
    const form = `${set}/wcsq/Apply`
    const started = await begin(walk, form)
    await he.types({ out_area: '杭州', out_date: '2026-12-30 09:00', out_memo: '拜访客户' })
    const out_area = await he.saves('saveinfobtn', 'out_area')
    expect(added('oa_hr_out')).toMatchObject([{ out_area }])
    await he.turnsTo('附件')
    await he.takesPhoto()
    await he.turnsTo('基本信息')
    await he.types({ out_memo: '送样品' })
    await he.takes('nextbtn')
    expect(started()).toMatchObject([{ status: '审批中' }])
    await approve(walk, form, started()[0]!)
    expect(added('oa_hr_out')).toMatchObject([{ out_area, out_memo: '送样品' }])
    expect(photosOf(it, started()[0]!)).toHaveLength(1)
  },

  async 'a visit with a row and a photo is ended'(walk) {
    const { it, he, set, added } = walk
    const started = await begin(walk, `${set}/qelkhbfjl/Apply`)
    await he.picks('zdmc', '仁和药店', 'unit_name')
    await he.types({ visit_result: '已达成', client_idea: '价格偏高', market_memo: '竞品在做买赠' })
    const visit_result = await he.saves('saveinfobtn', 'visit_result')
    const gx_memo = await he.addsRow({ gx_memo: '店员首推' }, 'addgx')
    await he.takesPhoto('takephoto')
    await he.types({ client_idea: '要求退换' })
    await he.takes('nextbtn')
    expect(started()).toMatchObject([{ status: '结束' }])
    expect(added('oa_client_visit')).toMatchObject([{ visit_result, client_idea: '要求退换' }])
    expect(added('oa_client_visit_gx')).toMatchObject([{ gx_memo }])
    expect(photosOf(it, started()[0]!)).toHaveLength(1)
  },

  async "a customer's file is begun, gets a row, and is deleted"({ it, he, set, added }) {
    await openNew(it, `${set}/${set === 'views' ? 'person' : 'qelkhzl'}/Apply`)
    await he.sees('saveinfobtn')
    await he.picks('zdmc', '杭州市第一人民医院')
    await he.picks('grxxpicker', 'A级')
    await he.types({ client_name: '欧阳', borth_date: '1980-05-20' })
    const client_name = await he.saves('saveinfobtn', 'client_name')
    await he.turnsTo('家庭成员')
    const name1 = await he.addsRow({ name1: '欧阳小满' })
    expect([added('pub_client'), added('pub_client_family')]).toMatchObject([[{ client_name }], [{ name1 }]])
    await he.insist(
      () => tap('delKHbtn'),
      () => rowWith('基本信息', '[role=tab][aria-selected=true]'),
    )
    expect([added('pub_client'), added('pub_client_family')]).toEqual([[], []])
  },

  async 'a message with a photo'({ it, he, set, added }) {
    const box = it.open(`${set}/Newxunhu`)
    await he.insist(
      () => tap('回复'),
      () => inReach('content'),
    )
    await he.types({ content: '好的，明天送到' })
    await he.takesPhoto()
    await he.achieve(/已发送/, () => tap('done'))
    expect(added('oa_chat_msg')).toMatchObject([{ content: '好的，明天送到' }])
    expect(stack).toEqual([box])
  },
}

/** Odd seeds walk in one page set, even ones in the other. */
const seeds = import.meta.env.WALKS
  ? Array.from({ length: Number(import.meta.env.WALKS) }, (_, seed) => seed)
  : [7, 10]

const untouched = createBackend().tables

describe.each(Object.entries(roads))('%s', (_, road) => {
  test.each(seeds)('seed %i', { timeout: 120_000 }, async (seed) => {
    const it = await phone()
    const added = (table: string) => it.backend.tables.rows(table).slice(untouched.rows(table).length)
    const network = badNetwork(seed)
    const he = patient(network)
    try {
      await road({ it, he, set: seed % 2 ? 'views' : 'views_wf2', added })
    } finally {
      // Only a test that fails shows what it has logged.
      console.log(he.story())
      // The next walk must not wait for an answer of this one.
      while (network.catchUp()) await quiet()
    }
  })
})
