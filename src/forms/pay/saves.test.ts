/*
 * Checks what the tax deductions form and the two payment account forms write, and how the
 * deductions behave when the year changes or a lookup fails. `testSaves` works from a description:
 * the input, the writes expected from a first and a second save, then steps that add one row of
 * each kind and finally submit. Keys the backend assigns are described with `mine`, `newest` and
 * `stored` instead of being written out. The other tests act step by step, several of them
 * starting from `declared`.
 */
import { describe, expect, test } from 'vitest'
import * as user from '../../../tests/forms'
import {
  added,
  called,
  expectWrites,
  member,
  mine,
  newest,
  sentTo,
  stored,
  testSaves,
  updated,
} from '../../../tests/forms'
import { phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'

/**
 * The current year is one of the three the form offers, so it, the year before and the year after
 * can all be chosen.
 */
const year = new Date().getFullYear()
const employee_id = mine('employee_id')
const declaration = newest('oa_employee_tax_info')

/**
 * The first save expects id 0 and the second the key of the saved declaration, which shows that it
 * updates the record and does not create another. The amount is sent as the typed text.
 */
const saved = (id: unknown) =>
  called('pro_oa_employee_tax_info_edit', {
    in_oa_employee_tax_info_id: ['integer', id],
    in_employee_id: ['integer', employee_id],
    in_year: ['integer', year],
    in_is_only: ['integer', 0],
    in_ft_fs: ['varchar', '赡养人约定分摊'],
    in_ft_je: ['integer', '1500'],
  })

/** A new row is sent with the entered values plus `extra`. */
const addRow = (tab: string, kind: string, input: user.Values, extra: object = {}) => ({
  addRow: tab,
  input,
  expected: added(`oa_employee_${kind}`, {
    [`oa_employee_${kind}_id`]: 0,
    [`employee_${kind}_id`]: 0,
    oa_employee_tax_info_id: declaration,
    employee_id,
    ...input,
    ...extra,
  }),
})

/**
 * Expected in both kinds of support row although the test types neither value.
 */
const chinese = { man_gj: '中国', man_cert_lx: '居民身份证' }

// In the rows below, `extra` is spread after `input` and so wins for a name in both: `is_first` is
// entered with `user.press` but expected as 1. The other names in `extra` are values sent without
// being typed.
testSaves({
  'qelmyarch/Examine': {
    input: { info_year: String(year), is_only: '否', ft_fs: '赡养人约定分摊', ft_je: '1500' },
    expected: saved(0),
    secondSave: saved(declaration),
    steps: [
      addRow(
        '子女教育',
        'child_edu',
        {
          man_name: '张子涵',
          family_relation: '女儿',
          man_cert_lx: '中国护照',
          edu_level: '义务教育',
          edu_start: '2022-09-01',
          edu_end: '2031-06-30',
          edu_finish: '2038-06-30',
          edu_area: '中国大陆',
          edu_school: '学军小学',
          fp_pl: '50%',
        },
        {
          employee_familiy_id: stored('oa_employee_family', 'employee_family_id', { name: '张子涵' }),
          man_gj: '中国',
          man_id_card: '330106201609020000',
          man_borth_date: '2016-09-02',
        },
      ),
      addRow(
        '住房租金',
        'rent',
        {
          zf_address: '永丰路 12 号',
          s_area: '浙江省',
          city_area: '宁波市',
          czf_lx: '个人',
          czf_name: '钱房东',
          czf_cert_lx: '外国护照',
          czf_id_card: 'E0012',
          ht_no: '007',
          rent_start: '2026-01-01',
          rent_end: '2026-12-31',
        },
        { rent_area_id: stored('pub_area_admin', 'area_admin_id', { area_admin_name: '宁波市' }) },
      ),
      addRow(
        '住房贷款',
        'mortgage',
        {
          house_address: '文三路 88 号',
          cert_lx: '不动产权证',
          house_certno: '0088',
          is_first: user.press,
          loan_lx1: '商业贷款',
          loan_bank1: '建行',
          loan_ht1: 'H1',
          loan_start1: '2020-01-01',
          loan_end1: '2040-01-01',
          loan_lx2: '公积金贷款',
          loan_bank2: '工行',
          loan_ht2: 'H2',
          loan_start2: '2021-01-01',
          loan_end2: '2041-01-01',
        },
        { rent_area_id: 0, is_owner: 0, is_first: 1 },
      ),
      addRow(
        '被赡养人',
        'support',
        { man_name: '陈国强' },
        { ...chinese, man_id_card: '330106195806210000', bort_date: '1958-06-21', family_relation: '父亲' },
      ),
      addRow(
        '共同赡养人',
        'support_shared',
        { man_name: '陈晓峰', man_id_card: '33010619850101001X' },
        { ...chinese, family_relation: '' },
      ),
      addRow('学历继续教育', 'cont_edu', {
        edu_level: '硕士研究生',
        edu_start: '2025-09-01',
        edu_end: '2028-06-30',
      }),
      addRow('职业资格继续教育', 'job_edu', {
        cert_name: '执业药师',
        job_edu_lx: '专业技术人员职业资格',
        job_edu_year: '2026',
        cert_no: '0031',
        fz_rq: '2026-03-04',
        fz_unit: '省人社厅',
      }),
      (it) =>
        expectWrites(
          it,
          called('pro_oa_employee_tax_info_yes', {
            in_oa_employee_tax_info_id: ['int', declaration],
            in_status: ['int', 1],
            in_makeman: ['varchar', '陈晓雯'],
          }),
          async () => {
            await user.press('overbtn')
            // Submitting waits for this message to be answered, and it appears only once the
            // procedure has succeeded.
            await user.reply('送审成功！')
          },
        ),
    ],
  },
})

/**
 * Leaves a saved record for this year, with 是 and 3000, open on the page. The phone is returned
 * for tests that look into its backend.
 */
async function declared() {
  const it = await phone()
  await user.openNew(it, 'views/qelmyarch/Examine')
  await user.saveNew({ info_year: String(year), is_only: '是', ft_je: '3000' })
  return it
}

describe('the deductions of a year', () => {
  test('are not submitted before they are saved', async () => {
    const it = await phone()
    await user.openNew(it, 'views/qelmyarch/Examine')
    await user.press('overbtn')
    await user.reply('请先保存后再审核。')
    // The message alone would not prove that the submission was held back, so the requests are
    // checked too.
    expect(it.sent.filter(user.isWrite)).toEqual([])
  })

  test('preselect 否 until the user chooses only child', async () => {
    await user.openNew(await phone(), 'views/qelmyarch/Examine')
    await user.fill({ info_year: String(year) })
    // The picker first opens at index 1, which is 否. Choosing 是 makes the second pass open at
    // index 0.
    for (const current of [1, 0]) {
      await user.press('is_only')
      expect(shown.dialogs[0]).toMatchObject({ current })
      await user.press('是')
    }
  })

  test("are kept apart from another year's, and reload with their rows when the year is chosen again", async () => {
    const it = await declared()
    await user.addRow('共同赡养人', { man_name: '陈晓峰' })
    // The year is on this tab, so the test has to leave the rows before changing it.
    await user.openTab('基本信息')
    await user.fill({ info_year: String(year + 1) })
    // Next year has no record yet, so the 3000 of this year must not carry over.
    expect(user.valueShown('ft_je')).toBe('')
    await user.saveNew({ ft_je: '1000' })
    await user.fill({ info_year: String(year) })
    expect(['is_only', 'ft_je'].map(user.valueShown)).toEqual(['是', '3000'])
    await user.openTab('共同赡养人')
    expect(user.screenText()).toContain('陈晓峰')
    // Two rows with their own amounts show that the second save created a record and left the
    // first alone.
    expect(it.backend.tables.rows('oa_employee_tax_info')).toMatchObject([
      { info_year: year, ft_je: 3000 },
      { info_year: year + 1, ft_je: 1000 },
    ])
  })

  test('keep their year and what was typed when the user declines to leave them', async () => {
    await declared()
    // The amount is filled in first, so there is unsaved input by the time the year changes and
    // the form has to ask.
    await user.fill({ ft_je: '2000', info_year: String(year - 1) })
    await user.reply('还有内容没有保存', '继续填写')
    // The year is back to the one that was open, because the form restores it before it tries to
    // show another record.
    expect(['info_year', 'ft_je'].map(user.valueShown)).toEqual([String(year), '2000'])
  })

  test('cannot be overwritten before they have loaded', async () => {
    const it = await phone()
    await user.openNew(it, 'views/qelmyarch/Examine')
    // Set after the page has opened, so that the lookup for the chosen year is the one that gets
    // no answer.
    it.setResponse('record/list', 'lose')
    await user.fill({ info_year: String(year) })
    // With the save button in reach, a blank form could be saved over a record that merely failed
    // to load.
    expect(user.inReach('saveinfobtn')).toBeUndefined()
    it.setResponse('record/list', 'answer')
    await user.press('重新加载')
    // The retry still knows which year was chosen.
    expect(user.valueShown('info_year')).toBe(String(year))
  })

  test('are declared anew if the server refuses to look for them', async () => {
    const it = await phone()
    await user.openNew(it, 'views/qelmyarch/Examine')
    // Unlike a lost response, a refusal is an answer: the form treats it as no stored record and
    // stays usable.
    it.setResponse('record/list', 'refuse')
    await user.saveNew({ info_year: String(year), ft_je: '1000' })
    expect(it.backend.tables.rows('oa_employee_tax_info')).toMatchObject([{ info_year: year, ft_je: 1000 }])
  })
})

const account = {
  bank_name: '宁波银行',
  pay_flag: '对公帐号',
  bank_kh_name: '甬江药房',
  bank_kh_no: '0062220212000000001',
}
/**
 * `as const` keeps this a pair, so it can be spread into `stored` as table and key column.
 */
const table = ['pub_employee_pay', 'pub_pay_id'] as const
const pub_pay_id = stored(...table, { bank_name: '宁波银行' })
/**
 * What an update should send: the whole account with its key and owner, where only `pay_flag`
 * differs from what was added.
 */
const changed = { ...account, pub_pay_id, user_id: 'A001', pay_flag: '个人帐号' }

/**
 * Returns a function because `expectWrites` runs the action itself and compares the requests it
 * causes.
 */
const saveRow = (opens: () => unknown, values: user.Values) => async () => {
  await opens()
  await user.fill(values)
  await user.submitRow()
}
/**
 * Taps the last match, which is the account just added. If nothing matches, nothing is clicked and
 * the expected write is missing.
 */
const tapLast = (css: string) => async () => {
  user.visibleElements(css).at(-1)?.click()
  await user.settled()
}

// Two sets and two folders make four cases. The folders differ in how they write: `qelmypay`
// through the generic record calls with the employee number as owner, `mypay` through its own
// endpoints, adding with the employee id.
describe.each(['views', 'views_wf2'])('payment accounts in %s', (set) => {
  test.each([
    [
      'qelmypay',
      added(table, { ...account, pub_pay_id: 0, user_id: 'A001', del_flag: 0 }, { NotSaveUserInfo: true }),
      updated(table, changed),
      sentTo('record/delete', { TableName: table[0], PKFieldName: table[1], BuzPKID: pub_pay_id }),
    ],
    [
      'mypay',
      member('mypay/addSubInfo', { ...account, pub_pay_id: 0, user_id: employee_id, userID: employee_id }),
      member('mypay/updateSubInfo', changed),
      member('mypay/delSubInfo', { pub_pay_id }),
    ],
  ])("%s lists, adds, updates and deletes the user's accounts", async (folder, add, update, remove) => {
    const it = await phone()
    await user.openNew(it, `${set}/${folder}/Apply`)
    expect(user.visibleElements('article')).toHaveLength(3)
    // The order matters: the update and the deletion below act on the account added here.
    await expectWrites(
      it,
      add,
      saveRow(() => user.press('addchanp'), account),
    )
    await expectWrites(it, update, saveRow(tapLast('.editbtn'), { cellflagpicker: '个人帐号' }))
    await expectWrites(it, remove, tapLast('.delbtn'))
    // Three accounts at first, four after adding and three again after deleting, so the user's
    // original ones remain.
    expect(user.visibleElements('article')).toHaveLength(3)
  })
})
