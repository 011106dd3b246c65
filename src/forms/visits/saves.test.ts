/*
 * Checks what the visit, co-visit and filing forms send to a simulated server. The visit forms go
 * through a whole life: saved, given a row in each list and a photo, ended, and opened again. The
 * other forms are described as data for testSaves, which pairs the input with the request expected
 * from it. The constants feed both the typed and the expected values, so a change to one affects
 * both sides.
 */
import { describe, expect, test } from 'vitest'
import {
  added,
  asText,
  called,
  expectWrites,
  fill,
  legacyModel,
  here,
  member,
  mine,
  newest,
  openNew,
  photo,
  press,
  reply,
  saveNew,
  screenText,
  sentTo,
  started,
  startedWith,
  stored,
  submitRow,
  testSaves,
  updated,
  valueShown,
  type Parameters,
  type Values,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { today } from '../../core/utils/dates'
import { stack } from '../../pages/pages'

const position = { gps_address: here.address, gps_jd: here.longitude, gps_wd: here.latitude }
const cp_id = asText(stored('xs_cp', 'cp_id', { cp_jc: '银黄颗粒' }))

const unit_name = '杭州市第一人民医院'
const texts = {
  visit_result: '已达成',
  client_idea: '价格偏高',
  market_memo: '竞品在做买赠',
  unit_mb: '月销200盒',
}
/**
 * Any time of the current day will do, since the moment of saving isn't known beforehand.
 */
const now: unknown = expect.stringMatching(new RegExp(`^${today()} \\d\\d:\\d\\d:\\d\\d$`))

/**
 * The parameters expected from the save procedure. The key is 0 for a new visit and the stored key
 * when the visit is ended. Entries of further are added as varchar, so visit_way becomes
 * in_visit_way. The visit date is missing because the form doesn't send it.
 */
const visit = (key: unknown, integer: 'integer' | 'int', further: Values): Parameters => ({
  in_oa_client_visit_id: [integer, key],
  in_visit_start_time: ['datetime', now],
  in_visit_end_time: ['datetime', now],
  in_dep_station_id: [integer, mine('station_id')],
  in_dep_station_memo: ['varchar', '杭州销售代表'],
  in_dep_id: [integer, mine('dep_id')],
  in_dep_name: ['varchar', '浙江省区'],
  in_unit_id: [integer, stored('xs_unit', 'unit_id', { unit_name })],
  in_unit_name: ['varchar', unit_name],
  in_unit_lx: ['varchar', '三级医院'],
  in_client_name: ['varchar', '何美玲'],
  in_visit_result: ['varchar', texts.visit_result],
  in_client_idea: ['varchar', texts.client_idea],
  in_market_memo: ['varchar', texts.market_memo],
  in_gps_address: ['varchar', here.address],
  in_gps_jd: [integer, here.longitude],
  in_gps_wd: [integer, here.latitude],
  in_unit_mb: ['varchar', texts.unit_mb],
  in_client_id: [integer, stored('pub_client', 'client_id', { client_name: '何美玲', unit_name })],
  in_employee_id: [integer, mine('employee_id')],
  in_employee_name: ['varchar', '陈晓雯'],
  in_employee_no: ['varchar', 'A001'],
  ...Object.fromEntries(Object.entries(further).map(([name, value]) => [`in_${name}`, ['varchar', value]])),
})

/**
 * Only what is typed. The product's id, specification and unit come with the picked product, so
 * they are added to the expected values below.
 */
const stock = {
  cp_jc: '银黄颗粒',
  xs_dj: '18.5元',
  jh_dj: '13.5元',
  pre_kc: '40盒',
  jh_num: '60盒',
  dx_num: '75盒',
  kc_num: '约25盒',
  cl_wz: '陈列架',
  dtl_memo: '近效期五盒',
}
const person = {
  name: '何美玲',
  job: '内科主任',
  sex: '女',
  age: '46',
  school: '浙江大学',
  homeaddress: '文三路90号',
  birthday: '3月8日',
  phonenum: '13900001111',
  wechatnum: 'meiling',
  like: '羽毛球',
}

/** By list button: its table, the entered values, and the values sent if there are more. */
const rows = {
  addjxc: ['oa_client_visit_dtl', stock, { ...stock, cp_id, cg_gg: '4g*12袋', cp_unit: '盒' }],
  addgx: ['oa_client_visit_gx', { gx_memo: '店员首推' }],
  addgg: ['oa_client_visit_sdgg', { zd_memo: '门口灯箱' }],
  addxcp: ['oa_client_visit_xcp', { cp_name: '银黄颗粒', ls_name: '同春药店' }],
  addkh: ['oa_client_visit_clientfile', person],
} as const

const notes = { visit_way: '家访', medicine_msg: '每日两次', stopmedicine_msg: '两人停药' }
/**
 * The first two forms send an ended visit to the applicant, so the visitor is expected as the next
 * approver. The third sends it to nobody and expects none.
 */
const visitor = { approver_employee_id: mine('employee_id'), approver_employee_name: '陈晓雯' }

// Each case gives the form, its name for the integer type, its extra texts, its list buttons and
// the extra part of the final flow request.
describe.each([
  ['qelkhbfjl', 'integer', {}, ['addjxc', 'addgx', 'addgg', 'addxcp'], { NextApprovers: [visitor] }],
  ['qelkhbfjl1', 'integer', { visit_way: '夜访' }, ['addkh'], { NextApprovers: [visitor] }],
  ['qelkhbfjl2', 'int', notes, ['addkh', 'addjxc', 'addgx', 'addgg', 'addxcp'], {}],
] as const)('%s', (folder, integer, further, lists, next) => {
  test.each(['views', 'views_wf2'] as const)('is saved, ended and shown again in %s', async (set) => {
    const it = await phone()
    const path = `${set}/${folder}/Apply`
    await openNew(it, path)
    // The terminal and the client are entered through their controls, zdmc and khmc; their ids and
    // the terminal's type are expected although nobody types them.
    await expectWrites(it, startedWith(visit(0, integer, further)), () =>
      saveNew({ zdmc: unit_name, khmc: '何美玲', ...texts, ...further }),
    )
    const oa_client_visit_id = newest('oa_client_visit')
    // This form declares some lists as folded, so they are opened before their add buttons are
    // pressed.
    if (folder === 'qelkhbfjl2') await press('showallsheet')
    for (const button of lists) {
      const [table, input, expected = input] = rows[button]
      // A new row has key 0 and carries the key of the visit saved above.
      const row = { [`${table}_id`]: 0, oa_client_visit_id, ...expected }
      await expectWrites(it, added(table, row, { NotSaveUserInfo: true }), async () => {
        await press(button)
        await fill(input)
        await submitRow()
      })
    }
    // Ending the visit requires a photo.
    await photo('imageuploader')

    const { instanceid, version } = it.backend.flows[set].instances.at(-1)!
    const step = { CurrentToDoListID: '', instanceid, bookmarkname: expect.stringMatching(/./) }
    // Ending saves the visit once more, now under its real key, besides moving the flow on.
    const end = [
      called('pro_oa_client_visit_edit', visit(oa_client_visit_id, integer, further)),
      sentTo('flow/process', { ...step, flow_commit: '', isagree: true, gonext: true, ...next }),
    ]
    await expectWrites(it, end, () => press('nextbtn'))
    await reply(`办理成功！终端：${unit_name}的产品扫码还没有扫码，请记得到终端扫码进行防窜货扫码！`)
    // The form has closed itself after the visit ended.
    expect(stack).toEqual([])

    it.open(path, { flow_instanceid: instanceid, flow_versionid: version.id })
    const shown = { unit_name, client_name: '何美玲', visit_time: today(), ...texts, ...further }
    await expect
      .poll(() => Object.fromEntries(Object.keys(shown).map((name) => [name, valueShown(name)])))
      .toEqual(shown)
    // Waits for the last value typed into the first list, such as 近效期五盒 for stock or 羽毛球 for a
    // person. Reordering those constants changes which text is awaited.
    await expect.poll(screenText).toContain(Object.values(rows[lists[0]][1]).at(-1))
    // Checked only after the row has appeared, because a page still loading would lack these
    // buttons anyway.
    expect(screenText()).not.toMatch(/保存|结束拜访|新增|添加照片/)
  })
})

const covisit = {
  visit_kh: '仁和药店',
  gr_xx: '非常好',
  ly: '好',
  yy_cl: '待提高',
  kh_gx: '非常好',
  cp_zs: '好',
  sl_jq: '待提高',
  visit_assist_goal: '带教新品',
  find_question: '卖点不熟',
  better_way: '每周演练',
  assist_jg: '进货两件',
  assist_man_yj: '进步明显',
}
/**
 * Sent with a co-visit although not typed: the post's id comes with the chosen colleague, the
 * position from the phone.
 */
const colleague = {
  assist_dep_station_id: stored('pub_employee', 'station_id', { employee_name: '姜海燕' }),
  ...position,
}
const memo: unknown = expect.stringContaining('华东商务代表')
/**
 * The first co-visit form is given only 09:30 and 11:00 and must add the date itself; the legacy
 * one is given these full values.
 */
const times = { start_date: `${today()} 09:30`, end_date: `${today()} 11:00` }
const filed = { in_sp_caption: '协访姜海燕', in_arch_name: '人事档案室' }
const legacyCovisit = {
  ...covisit,
  ...colleague,
  ...times,
  ...filed,
  in_arch_code: 'DA04',
  assist_dep_station_memo: memo,
}

const plan = { cp_jc: '银黄颗粒', jh1: '10', jh2: '20', jh3: '5', jh4: '0' }
/**
 * The id comes with the picked product, and 盒 is the initial unit; neither is typed.
 */
const planRow = { oa_xs_khbfss_id: newest('oa_xs_khbfss'), ...plan, cp_id, dw: '盒' }

testSaves({
  'qelsales/AssistanceRecord': {
    input: {
      assist_dep_station_memo: '华东商务代表',
      ...covisit,
      db_lx: '单店',
      start_date: '09:30',
      end_date: '11:00',
    },
    button: 'savebaseinfobtn',
    expected: started({ ...covisit, ...colleague, ...times, assist_dep_statioin_memo: memo, db_lx: '单店' }),
    expectedText: { gps_address: here.address },
  },
  'sales/AssistanceRecord': {
    input: { assist_dep_station_memo: '华东商务代表', ...covisit, ...times, ...filed },
    button: 'savebaseinfobtn',
    expected: member('khxf/AddXFJL', legacyModel({ ...legacyCovisit, oa_client_visit_assist_id: 0 })),
    secondSave: member(
      'khxf/UpdateXFJL',
      legacyModel({
        ...legacyCovisit,
        oa_client_visit_assist_id: newest('oa_client_visit_assist'),
        in_sp_id: newest('oa_client_visit_assist', 'in_sp_id'),
        isNew: false,
      }),
    ),
    steps: [() => photo()],
  },
  'qelkhbfyqss/Apply': {
    input: { end_date: '2099-01-31', reason: '片区封控', flow_archname: '人事档案室' },
    expected: started({ reason: '片区封控', end_flag: 0, start_date: today(), end_date: '2099-01-31' }),
    steps: [
      {
        addRow: '进货计划',
        input: plan,
        expected: added('oa_xs_khbfss_jh', { oa_xs_khbfss_jh_id: 0, ...planRow, year_jh: 35 }),
        expectedText: { jh4: false },
      },
      {
        editRow: ['进货计划', '银黄颗粒'],
        input: { jh4: '7' },
        expected: updated('oa_xs_khbfss_jh', {
          oa_xs_khbfss_jh_id: newest('oa_xs_khbfss_jh'),
          ...planRow,
          jh4: '7',
          year_jh: 42,
        }),
      },
      {
        addRow: '折扣积分',
        input: { cp_jc: '银黄颗粒', zkjf_bz: '九五折' },
        expected: added('oa_xs_khbfss_zkjf', {
          oa_xs_khbfss_zkjf_id: 0,
          oa_xs_khbfss_id: newest('oa_xs_khbfss'),
          cp_id,
          cp_jc: '银黄颗粒',
          zkjf_bz: '九五折',
        }),
      },
      () => photo(),
    ],
  },
})
