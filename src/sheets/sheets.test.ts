/*
 * Drives the four sheets through the user interface against a simulated backend, and compares both
 * what the screen shows and what was sent or stored. A table of scenarios takes each sheet from
 * its first save through its approvals to the finished state. The remaining tests cover one rule
 * each: validation, default dates, titles, the choice of a chain, and values stored by other
 * clients. Rows taken from the backend's tables are live, so changing one plays the part of
 * another client, and later saves can be read from it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  addRow,
  fill,
  openTab,
  press,
  reply,
  screenText,
  visibleElements,
  valueShown,
  type Values,
} from '../../tests/userActions'
import { phone } from '../../tests/harness'
import {
  begin,
  confirmStep,
  marks,
  newest,
  reopen,
  saveSheet,
  step,
  terminal,
  willPick,
} from '../../tests/sheets'
import { today } from '../core/utils/dates'
import { stack } from '../pages/pages'
import { shown } from '../platform/dialogs'

afterEach(() => void vi.useRealTimers())

const chain = '百姓缘大药房武林店'
const [from, to] = ['2027-03-01', '2027-03-31']
/**
 * The backend assigns ids, so only their form is compared: a string of digits.
 */
const anId = expect.stringMatching(/^\d+$/)

interface Scenario {
  title: string
  room: [code: string, name: string]
  input: Values
  record: object
  line?: { tab: string; table: string; field: string; value: string }
  /** The buttons that its handlers tap in turn, each with the people chosen. */
  steps: [button: string, ...people: string[]][]
}

/**
 * Each key is a table name, from which the page path (kaw_ plus the key) and the parent key (the
 * key plus _id) are built. A record may hold more than the input: in the promotion, zy_md and
 * jzsdj_sj come from initial values and unit_class from the chosen chain. The distribution's
 * period runs backwards, from 2027-03-31 to 2027-03-01, and is still saved because that sheet has
 * no period check.
 */
const scenarios: Record<string, Scenario> = {
  oa_cw_mddxjdx: {
    title: '门店动销奖兑现',
    room: ['10202', '财务档案室'],
    input: {
      unit_id_mc: terminal(chain),
      hdkssj: from,
      hdjssj: to,
      hm: '百姓缘',
      khh: '工行',
      zh: '6222021202041234567',
      fpnr: '服务费',
    },
    record: {
      unit_id_mc: chain,
      hdkssj: from,
      hdjssj: to,
      hm: '百姓缘',
      khh: '工行',
      zh: '6222021202041234567',
      fpnr: '服务费',
    },
    line: { tab: '动销', table: 'oa_cw_mddxjdx_dtl_dxjmx', field: 'dxj', value: '1.5' },
    steps: [
      ['btnNext', '王建国'],
      ['btnNext', '周敏', '魏建平'],
      ['btnHQYes'],
      ['btnHQYes'],
      ['btnFlowOver'],
    ],
  },
  oa_plan_ejdkh: {
    title: 'KPI考核责任书',
    room: ['103', '考核档案室'],
    input: { period_id: '季度', memo: '已签字' },
    record: { period_id: anId, period_id_mc: expect.stringContaining('季度'), memo: '已签字' },
    steps: [['btnNext', '王建国'], ['btnNext', '李静'], ['btnFlowOver']],
  },
  oa_xs_dxhdxb: {
    title: '动销活动',
    room: ['101', '营销档案室'],
    input: {
      unit_id_mc: terminal(chain),
      jzsdjsfzc: '否',
      hd_kssj: from,
      hd_jssj: to,
      jzsdj_fy: '800',
      jzsdj_xs: '讲座',
    },
    record: {
      unit_id_mc: chain,
      unit_class: '连锁',
      hd_kssj: from,
      hd_jssj: to,
      zy_md: '0',
      jzsdjsfzc_mc: '否',
      jzsdjsfzc: '0',
      jzsdj_sj: today(),
      jzsdj_xs: '讲座',
      jzsdj_fy: '800',
    },
    line: { tab: '活动', table: 'oa_xs_dxhdxb_dlt_dxhgzc', field: 'hdzc', value: '买五赠一' },
    steps: [['btnNext', '王建国'], ['btnNext', '周敏'], ['btnHQYes']],
  },
  oa_xs_lsfxhd: {
    title: '连锁分销活动',
    room: ['101', '营销档案室'],
    input: { hzls_id_mc: terminal(chain), jmdsl: '12', hdkssj: to, hdjssj: from },
    record: { hzls_id_mc: chain, lslx_id_mc: '连锁', jmdsl: '12', hdkssj: to, hdjssj: from },
    line: { tab: '明细', table: 'oa_xs_lsfxhd_dtl', field: 'cxzc', value: '满百减十' },
    steps: [['btnNext', '王建国'], ['btnNext', '李静'], ['btnFlowOver']],
  },
}

test.each(Object.entries(scenarios))(
  '%s goes from its first save to its end',
  async (table, { title, room, input, record, line, steps }) => {
    const it = await begin(`kaw_${table}`)
    expect(screenText()).toContain(`${title}申请表`)
    await fill(input)
    await saveSheet()
    expect(shown.toast).toBe('暂存成功,请注意点击[转下一步]按钮提交流程')
    expect(it.bodies('gWorkflowCommon/GetFlowFileNo')).toEqual([{ flow_fileno: title }])
    const [start] = it.bodies('flow/start') as { buzjsonstring: string }[]
    // The raw string is kept because it must appear twice in this request and again, character for
    // character, in the update after reopening.
    const BuzJSON = start!.buzjsonstring
    // An extra key would fail this comparison, so a new sheet must not send its hidden unit_id.
    expect(JSON.parse(BuzJSON)).toEqual(record)
    // In the title, the wildcard leaves room for the period's name in a KPI letter, and the date
    // has no leading zeros, as in 2024-2-29.
    expect(start).toEqual({
      flow_versionid: String(newest(it).version.id),
      flow_title: expect.stringMatching(
        new RegExp(`^陈晓雯的.*${title}申请\\(\\d{4}-[1-9]\\d?-[1-9]\\d?\\)$`),
      ),
      flow_fileno: anId,
      flow_archno: room[0],
      flow_archname: room[1],
      UseOAuthAsUserInfo: true,
      AutoToNextApprovers: false,
      buzjsonstring: BuzJSON,
      BuzTableDMLData: [{ ClientKeyName: 'newadd', BuzData: { BuzJSON } }],
    })

    // The record's key exists only after the first save. Lines refer to it as their parent, so
    // they are added after that.
    const { buzpkid } = newest(it)
    if (line) {
      await addRow(line.tab, { cp_id: '板蓝根颗粒', [line.field]: line.value })
      const cp_id = String(it.backend.tables.find('xs_cp', 'cp_jc', '板蓝根颗粒')!.cp_id)
      // Exactly one write is expected. The product's key travels as data, while its display text
      // goes separately in the additional fields.
      expect(it.bodies('grid/write')).toEqual([
        {
          action: 'create',
          'data[0][cp_id]': cp_id,
          [`data[0][${line.field}]`]: line.value,
          tablename: line.table,
          buzjson: JSON.stringify({ 0: { cp_id, [line.field]: line.value } }),
          notSaveUserInfo: 'true',
          forgKeyName: `${table}_id`,
          forgKeyVle: String(buzpkid),
          'additionFields[0][fieldName]': 'cp_id_mc',
          'additionFields[0][fieldValue]': '板蓝根颗粒',
        },
      ])
      expect(it.bodies('grid/read').at(-1)).toMatchObject({
        tableName: line.table,
        'SQLQueryFields[0][FieldName]': `${table}_id`,
        'SQLQueryFields[0][Value]': String(buzpkid),
      })
    }
    await openTab('附件')
    // The file is queued first, because pressing the button opens the picker.
    willPick(new File(['x'], '协议.pdf'))
    await press('上传文件')
    await reply('上传成功')

    // Loaded values are sent back unchanged.
    await reopen(it)
    await saveSheet()
    expect(it.bodies('record/update')).toEqual([
      { TableName: table, PKFieldName: `${table}_id`, buzpkid, BuzJSON },
    ])

    for (const [button, ...people] of steps) {
      await reopen(it)
      // The last signer is the one who finds a single unfinished task. In the payout two people
      // are asked to sign, so the first btnHQYes sees two open tasks and is an ordinary step, and
      // the second sees one. In the promotion only one person is asked, so its single btnHQYes
      // takes this branch at once.
      const isLastSigner =
        button === 'btnHQYes' && newest(it).current.tasks.filter((task) => !task.finishedtime).length === 1
      if (isLastSigner) {
        await press(button)
        await press('flowProcess_ok')
        await reply('您确定执行此操作吗?', '是')
        expect(screenText()).toMatch(/您是最后一位会签人，还需要确认“(转下一步|结束)”/)
        // The second round takes the first choice if there is one. The step may also end the flow,
        // as in the promotion, so an empty list is accepted.
        visibleElements('#divOfSPR input')[0]?.click()
        await press('flowProcess_ok')
        await reply('您确定执行此操作吗?', '是')
      } else await step(button, ...people)
    }
    expect(newest(it).status).toBe('结束')

    // From here on the finished sheet must be read-only: no save button, no upload and no buttons
    // for lines, though its contents can still be seen.
    await reopen(it, 'A001')
    expect(visibleElements('#btnStartFlow')).toEqual([])
    await openTab('附件')
    expect(screenText()).toMatch(/协议\.pdf \d{4}-\d\d-\d\d \d\d:\d\d:\d\d/)
    expect(screenText()).not.toContain('上传文件')
    await openTab('审批')
    expect(screenText()).toMatch(/王建国 大区经理审批 同意 已办理 转下一步 [\d-]{10} [\d:]{8}/)
    if (!line) return
    await openTab(line.tab)
    expect(screenText()).toContain('板蓝根颗粒')
    expect(screenText()).not.toMatch(/新增|修改|删除/)
    visibleElements('article')[0]?.click()
    // A partial match, because the distribution's own message ends with a full stop.
    expect(shown.toast).toContain('您没有修改此数据的权限')
  },
  90_000,
)

test('the validation errors of a payout are shown beside its fields, and nothing is sent', async () => {
  const it = await begin('kaw_oa_cw_mddxjdx')
  // Each value tests a limit. Equal dates break the period rule, which marks both fields. The 301
  // characters of hm are one too many, while the 300 of khh just fit, so khh is missing from the
  // marks below. The account "." does not parse as a number, and the two fields left out are
  // required.
  await fill({ hdkssj: from, hdjssj: from, hm: '名'.repeat(301), khh: '行'.repeat(300), zh: '.' })
  await press('btnStartFlow')
  const period = '活动开始时间不能等于大于活动结束时间'
  expect(marks()).toEqual({
    unit_id_mc: '这是必填字段',
    hdkssj: period,
    hdjssj: period,
    hm: '最多可以输入 300 个字符',
    zh: '账号只能输入数字',
    fpnr: '这是必填字段',
  })
  expect(shown.dialogs).toEqual([])
  expect(it.bodies('flow/start')).toEqual([])

  // The payout's dates are optional and the period check passes empty ones, so this save succeeds.
  await fill({ ...scenarios.oa_cw_mddxjdx!.input, hdkssj: '', hdjssj: '' })
  await saveSheet()
})

test('a period begins with the month of tomorrow, and a sheet whose own archive room is not offered is filed in the first', async () => {
  // Months count from 0, so this is noon on 29 February 2024, and tomorrow is 1 March. Only Date
  // is faked; real timers keep running, so waiting still works.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 1, 29, 12), shouldAdvanceTime: true })
  const it = await phone()
  // The room must be gone before the sheet opens and picks its archive.
  it.backend.tables.remove('oa_arch', 'arch_code', '10202')
  await begin('kaw_oa_cw_mddxjdx', it)
  expect(
    ['hdkssj', 'hdjssj', 'div_flow_archno', 'div_flow_title', 'div_myinfo_sqsj'].map(valueShown),
  ).toEqual(['2024-03-01', '2024-03-01', '公司档案室', '陈晓雯的门店动销奖兑现申请(2024-2-29)', '2024-2-29'])
})

test('a letter needs an open period, is named after it, and can be submitted only with an attachment', async () => {
  const it = await begin('kaw_oa_plan_ejdkh')
  expect(it.bodies('record/list')).toEqual([
    {
      tablename: 'pub_period',
      SQLQueryFields: [
        { FieldName: 'period_lx', OP: 'in', Value: '季度,半年度' },
        { FieldName: 'write_start_date', OP: '<=', Value: today() },
        { FieldName: 'write_end_date', OP: '>=', Value: today() },
      ],
    },
  ])
  // This check belongs to no field, so its message arrives as a dialog that has to be answered.
  await press('btnStartFlow')
  await reply('请选择KPI周期')
  await fill({ period_id: '季度' })
  expect(valueShown('flow_title')).toMatch(/^陈晓雯的\d{4}年第\d季度KPI考核责任书申请\(/)
  // A title typed by hand survives another choice of period. Once it is emptied, the next choice
  // proposes one again, which is why flow_title comes before period_id in the later fill.
  await fill({ flow_title: '本季度责任书' })
  await fill({ period_id: '季度' })
  expect(valueShown('flow_title')).toBe('本季度责任书')
  await fill({ flow_title: '', period_id: '季度' })
  expect(valueShown('flow_title')).toMatch(/^陈晓雯的\d{4}年第\d季度KPI考核责任书申请\(/)
  await saveSheet()
  // The hook that runs before the next step blocks it, so the letter stays the topmost page.
  await press('btnNext')
  expect(shown.toast).toBe('请上传至少一个附件')
  expect(stack.at(-1)?.path).toBe('jqviews/kaw_oa_plan_ejdkh')
})

test('the period of a letter can be chosen once the applicant has loaded, after whom it is named', async () => {
  const it = await phone()
  const applicant = Promise.withResolvers<Response>()
  it.setResponse('user/info', () => applicant.promise)
  await begin('kaw_oa_plan_ejdkh', it)
  // The timer is set before the fill, which has to wait for the answer: the period depends on the
  // applicant's name, and the title is built from it.
  setTimeout(
    () =>
      applicant.resolve(
        Response.json({ isSucceed: true, executedModel: { employeeID: 1, employeeName: '陈晓雯' } }),
      ),
    100,
  )
  await fill({ period_id: '季度' })
  expect(valueShown('flow_title')).toMatch(/^陈晓雯的/)
})

test('a chain without a type keeps the type in a promotion, and clears it in a distribution', async () => {
  const it = await begin('kaw_oa_xs_dxhdxb')
  it.backend.tables.find('xs_unit', 'unit_name', '仁和药店')!.unit_class = ''
  await fill({ unit_id_mc: terminal(chain) })
  await fill({ unit_id_mc: terminal('仁和药店') })
  // Without a type, the promotion's mapping returns no unit_class at all, so the one from the
  // previous chain remains.
  expect(['unit_id_mc', 'unit_class'].map(valueShown)).toEqual(['仁和药店', '连锁'])

  await begin('kaw_oa_xs_lsfxhd', it)
  await fill({ hzls_id_mc: terminal(chain) })
  // This row has no unit_class, which the distribution maps to an empty string. The required field
  // is thereby cleared and reported.
  it.setResponse('function/salesdata', () =>
    Response.json({ isSucceed: true, executedModel: [{ unit_name: '无类型' }] }),
  )
  await fill({ hzls_id_mc: terminal('无类型') })
  await press('btnStartFlow')
  expect(marks()).toEqual({ lslx_id_mc: '这是必填字段' })
})

test('a new chain replaces the key that another client has stored, and without one only the name is saved', async () => {
  const it = await begin('kaw_oa_cw_mddxjdx')
  await fill(scenarios.oa_cw_mddxjdx!.input)
  await saveSheet()
  const stored = it.backend.tables.rows('oa_cw_mddxjdx').at(-1)!
  const { unit_id } = it.backend.tables.find('xs_unit', 'unit_name', '仁和药店')!
  // Each pair holds the key stored beforehand and the key expected after a new choice. An empty
  // key is not filled in and stays null; 77 is replaced by the new chain's key, as a string.
  for (const [before, after] of [
    [null, null],
    [77, String(unit_id)],
  ]) {
    Object.assign(stored, { unit_id: before, unit_id_mc: chain })
    await reopen(it)
    await saveSheet()
    const { BuzJSON } = it.bodies('record/update').at(-1) as { BuzJSON: string }
    // The quotes matter: without them the search would also match unit_id_mc. An untouched key is
    // not sent, whether or not one is stored.
    expect(BuzJSON).not.toContain('"unit_id"')
    await fill({ unit_id_mc: terminal('仁和药店') })
    await saveSheet()
    expect(stored).toMatchObject({ unit_id: after, unit_id_mc: '仁和药店' })
  }
})

test('a sheet is returned as it was stored if the changes to it are given up', async () => {
  const it = await begin('kaw_oa_xs_dxhdxb')
  await fill(scenarios.oa_xs_dxhdxb!.input)
  await saveSheet()
  const stored = Object.assign(it.backend.tables.rows('oa_xs_dxhdxb').at(-1)!, { unit_id: 77 })
  await reopen(it)
  await step('btnNext', '王建国')
  await reopen(it)
  // The type is emptied after the chain is chosen, since that choice can fill it in. The sheet is
  // now both changed and invalid.
  await fill({ unit_id_mc: terminal('仁和药店'), unit_class: '', jzsdj_xs: '沙龙' })
  // A copy is needed, because the row itself would reflect any write.
  const before = { ...stored }
  await press('btnRollback')
  await confirmStep()
  // The invalid field is reported first; only then can the changes be given up.
  await reply('：这是必填字段')
  await reply('修改没有保存', '放弃修改')
  await expect.poll(() => stack.length).toBe(1)
  // Apart from the status, the row must equal the copy, so none of the edits was written.
  expect(stored).toEqual({ ...before, approvestatus: 2 })
})

test('the chain of a distribution is read-only once the sheet is reopened; a stored 0 and a stored key change nothing', async () => {
  const it = await begin('kaw_oa_xs_lsfxhd')
  await fill(scenarios.oa_xs_lsfxhd!.input)
  await saveSheet()
  // The first save alone does not lock the chain; its search button disappears only on reopening.
  expect(visibleElements('#ctr_hzls_id_mc_search')).toHaveLength(1)
  const stored = it.backend.tables.rows('oa_xs_lsfxhd').at(-1)!
  Object.assign(stored, { jmdsl: 0, hzls_id: 77, hdkssj: '2027-03-31T00:00:00' })
  await reopen(it)
  expect(visibleElements('#ctr_hzls_id_mc_search')).toEqual([])
  await saveSheet()
  // The 0 satisfies the required field and is stored as a string, and the timestamp at midnight
  // becomes a plain date.
  expect(stored).toMatchObject({ jmdsl: '0', hzls_id_mc: chain, hdkssj: to })
})
