/*
 * Checks what the goal setting and goal assessment forms send to the server. Each case fills in a
 * form, compares the texts shown, and expects the duplicate check followed by the procedure that
 * stores the record. The steps then edit a row of the sheet, and for goal setting also delete one.
 * Row keys are looked up in the backend's tables by column values, so the constants below describe
 * rows rather than fixed numbers.
 */
import { expect } from 'vitest'
import {
  called,
  expectWrites,
  mine,
  newest,
  visibleElements,
  startedWith,
  stored,
  testSaves,
  type Parameters,
} from '../../../tests/forms'

/**
 * The case picks the period by its class `半年度`, but the form shows and sends the name of that row,
 * `上半年`.
 */
const halfYear = (column: string) => stored('pub_period', column, { period_class: '半年度' })
/**
 * Differs from the applicant's post that `defaultToOwnPost` fills in, so the calls show that a
 * picked post replaces the default.
 */
const otherPost = mine('station_id', 'A004')

/**
 * The key is 0 because the sheet isn't stored yet. The post's name is absent, since the form marks
 * it `saved: false`.
 */
const sheet: Parameters = {
  in_oa_hr_mbzl_id: ['int', 0],
  in_plan_period_id: ['int', halfYear('period_id')],
  in_period_name: ['varchar', halfYear('period_name')],
  in_plan_lx: ['varchar', '半年度'],
  in_dep_id: ['int', mine('dep_id')],
  in_kh_man: ['varchar', '王建国'],
  in_dep_station_id: ['int', otherPost],
  in_mb_class: ['text', '岗位目标'],
}
/**
 * Goal setting looks for duplicates by the picked post and the period, whoever the applicant is.
 */
const sheetChecked = called('getishavehrmbzl_2022', {
  in_hr_mbzl_id: ['int', 0],
  in_dep_station_id: ['int', otherPost],
  in_period_id: ['int', halfYear('period_id')],
})
/**
 * The sheet gets its key only when the case saves it, so the row steps have to look it up
 * afterwards.
 */
const newSheet = newest('oa_hr_mbzl_2022', 'oa_hr_mbzl_id')
/**
 * An `item_order` repeats from sheet to sheet, so the sheet's key is needed too. That key can
 * itself be a lookup, as in `goalKey('1', newSheet)`.
 */
const goalKey = (item_order: string, oa_hr_mbzl_id: unknown) =>
  stored('oa_hr_mbzl_dtl', 'oa_hr_mbzl_dtl_id', { oa_hr_mbzl_id, item_order })

const ownSheet = (column: string) => stored('oa_hr_mbzl_2022', column, { employee_id: mine('employee_id') })
const assessment: Parameters = {
  in_oa_hr_mbzl_kh_id: ['int', 0],
  in_oa_hr_mbzl_id: ['int', ownSheet('oa_hr_mbzl_id')],
  in_kh_man: ['varchar', '周敏'],
}
/**
 * Unlike the check for goal setting, this one goes by the applicant's own post and also sends the
 * employee number.
 */
const assessmentChecked = called('getishavehrmbzlkh1', {
  in_hr_mbzl_kh_id: ['int', 0],
  in_dep_station_id: ['int', mine('station_id')],
  in_period_id: ['int', ownSheet('plan_period_id')],
  in_employee_no: ['varchar', 'A001'],
})

// A case is an object, or a function of the view set where the calls differ: an entered 85.1 is
// sent as 0.851 in `views` and as `85.1` elsewhere.
testSaves({
  'qelmbzd/Apply': {
    input: {
      period_name: '半年度',
      kh_man: '王建国',
      dep_station_name: '宁波销售代表',
      mb_class: '岗位目标',
    },
    expectedText: { period_name: '上半年', plan_lx: '半年度' },
    expected: [sheetChecked, startedWith(sheet)],
    secondSave: false,
    steps: [
      {
        editRow: ['绩效目标', '销售额完成率'],
        input: {
          kh_item_name: '新开发终端数',
          item_qz: '12.5',
          item_goal: '30家',
          pg_bz: '少一家扣一分',
          pre_fact_jg1: '21家',
          pre_fact_jg2: '22家',
          pre_fact_jg3: '23家',
        },
        expected: called(
          'pro_oa_hr_mbzl_dtl_edit_2022',
          {
            in_oa_hr_mbzl_dtl_id: ['int', goalKey('1', newSheet)],
            in_oa_hr_mbzl_id: ['int', newSheet],
            in_kh_item_name: ['varchar', '新开发终端数'],
            in_item_qz: ['int', '12.5'],
            in_pre_fact_jg3: ['varchar', '23家'],
            in_pre_fact_jg2: ['varchar', '22家'],
            in_pre_fact_jg1: ['varchar', '21家'],
            in_item_goal: ['varchar', '30家'],
            in_pg_bz: ['varchar', '少一家扣一分'],
            in_cur_fact_jg: ['varchar', ''],
            in_item_df: ['int', 0],
            in_item_dw: ['varchar', '家'],
            in_sys_makeman: ['varchar', '陈晓雯'],
            in_tj_cp_id: ['int', 0],
            in_tj_lx: ['varchar', ''],
            in_tj_cp_name: ['varchar', ''],
            in_cw_flag: ['varchar', '业务'],
            in_kh_item_index: ['int', stored('pub_kh_item_2022', 'kh_item_2022_id', { item_code: 'KH03' })],
            in_item_code: ['varchar', 'KH03'],
            in_item_order: ['varchar', '1'],
          },
          { NotSaveUserInfo: true },
        ),
      },
      (it) =>
        expectWrites(
          it,
          called('pro_oa_hr_mbzl_dtl_del_2022', {
            'oa_hr_mbzl_dtl_id ': ['int', goalKey('5', newSheet)],
            in_oa_hr_mbzl_id: ['int', newSheet],
            in_sys_makeman: ['int', '陈晓雯'],
          }),
          async () => {
            // The last button belongs to the row with `item_order` 5, whose key the expected call
            // names.
            visibleElements('.delbtn').at(-1)!.click()
            // Five rows were listed, so four buttons mean that the deleted one has left the
            // screen.
            await expect.poll(() => visibleElements('.delbtn').length).toBe(4)
          },
        ),
    ],
  },
  'qelmbpg/Apply': (set) => ({
    // The step doesn't enter these three values, yet the update must send them along. Distinct
    // numbers would reveal a swap of two columns.
    given({ backend }) {
      for (const goal of backend.tables.rows('oa_hr_mbzl_dtl'))
        Object.assign(goal, { pre_fact_jg1: '11', pre_fact_jg2: '12', pre_fact_jg3: '13' })
    },
    input: { period_name: '季度', kh_man: '周敏' },
    expectedText: { dep_station_name: '杭州销售代表', sum_fs: '8.5' },
    expected: [assessmentChecked, startedWith(assessment)],
    secondSave: false,
    steps: [
      {
        editRow: ['目标评估', '培训课时'],
        input: { cur_fact_jg: '14课时', wcl: '85.1', item_df: '8.5' },
        expected: called(
          'pro_oa_hr_mbzl_dtl_kh_update',
          {
            in_oa_hr_mbzl_dtl_id: ['int', goalKey('5', ownSheet('oa_hr_mbzl_id'))],
            in_pre_fact_jg3: ['varchar', '13'],
            in_pre_fact_jg2: ['varchar', '12'],
            in_pre_fact_jg1: ['varchar', '11'],
            in_cur_fact_jg: ['varchar', '14课时'],
            in_wcl: ['int', set === 'views' ? 0.851 : '85.1'],
            in_item_df: ['int', '8.5'],
            in_sys_makeman: ['varchar', '陈晓雯'],
          },
          { NotSaveUserInfo: true },
        ),
      },
    ],
  }),
})
