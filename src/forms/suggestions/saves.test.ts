/*
 * Runs one shared save test over a table of forms, giving for each the values to fill in and the
 * request that saving must send. Where a second save is listed, it must carry the stored row's key
 * instead of 0, which proves that saving again updates the row. The legacy forms share a builder,
 * because they differ only in their members, table, key, file kind and own fields.
 */
import { expect } from 'vitest'
import {
  called,
  legacyModel,
  member,
  mine,
  newest,
  photo,
  picked,
  started,
  startedWith,
  stored,
  takeStep,
  testSaves,
  updated,
  valueShown,
  type Entry,
  type Parameters,
} from '../../../tests/forms'

const filing = { flow_title: '请示', flow_archname: '人事档案室' }
const suggestion = { wd_memo: '门店陈列不足', suggest_memo: '增加端架陈列' }
const lx_memo = '仓库漏雨，无人处理'

/**
 * The key is a parameter because the same values are expected twice: with 0 on the first save, and
 * with the new row's key on the second.
 */
const adoption = (oa_suggest_id: unknown) => ({
  oa_suggest_id,
  ...suggestion,
  tb_employee_name: '吴俊杰',
  tb_employee_deptname: '浙江省区',
  tb_employee_stationname: '宁波销售代表',
})

const caring = { suggest_dep_name: '财务部', suggest_memo: '报销快一些', question_memo: '垫款太久' }
/**
 * Each parameter is a pair of database type and value. Only four of them are typed in by the
 * test's `caring` input; the others must be supplied by the form.
 */
const love = (key: unknown): Parameters => ({
  in_oa_love_id: ['integer', key],
  in_dep_station_id: ['integer', mine('station_id')],
  in_dep_station_memo: ['varchar', '杭州销售代表'],
  in_dep_id: ['integer', mine('dep_id')],
  in_dep_name: ['varchar', '浙江省区'],
  in_suggest_dep_id: ['integer', stored('pub_dep', 'dep_id', { dep_name: '财务部' })],
  in_suggest_dep_name: ['varchar', '财务部'],
  in_suggest_memo: ['varchar', '报销快一些'],
  in_question_memo: ['varchar', '垫款太久'],
  in_employee_id: ['integer', mine('employee_id')],
  in_employee_name: ['varchar', '陈晓雯'],
  in_employee_no: ['varchar', 'A001'],
})

/** A legacy request, with a photo stored under `fileKind`. */
function legacy(
  [add, update]: [string, string],
  [table, key]: [string, string],
  fileKind: string,
  own: Record<string, string>,
): Entry {
  const input = { in_sp_caption: '请示', in_arch_name: '人事档案室', ...own }
  // Only the archive's name is entered, but the saved model must also contain its code.
  const model = { ...input, in_arch_code: 'DA04' }
  // The second save replaces the key 0 of the first and adds `in_sp_id`. Without these, an update
  // could not be told from another new request.
  const saved = { [key]: newest(table, key), in_sp_id: newest(table, 'in_sp_id'), isNew: false }
  return {
    input,
    expected: member(add, legacyModel({ ...model, [key]: 0 })),
    secondSave: member(update, legacyModel({ ...model, ...saved })),
    steps: [
      async (it) => {
        await photo()
        // The match also fixes the length of the list, so a photo that is uploaded twice fails
        // here.
        expect(it.bodies('WebAPI/api/Common/AddFile')).toMatchObject([{ Form_Type: fileKind }])
      },
    ],
  }
}

testSaves({
  'qelsuggest/Apply': { input: { ...suggestion, ...filing }, expected: started(suggestion) },
  'qeljycn/Apply': {
    input: { tb_employee_name: picked('吴俊杰', { in_employee_name: '吴' }), ...suggestion },
    expected: started(adoption(0)),
    secondSave: updated('oa_suggest', adoption(newest('oa_suggest'))),
    steps: [
      () =>
        expect(valueShown('flow_title')).toMatch(
          /^吴俊杰的建议是否采纳审批表（\d{4}-\d\d-\d\d \d\d:\d\d:\d\d\)$/,
        ),
    ],
    // This step is sent to two people at once.
    submit: () => takeStep('nextbtn', { person: ['周敏', '高秀兰'] }),
    expectedText: { tb_employee_deptname: '浙江省区', tb_employee_stationname: '宁波销售代表' },
  },
  'qellove/Apply': {
    input: caring,
    expected: startedWith(love(0)),
    secondSave: called('pro_oa_love_edit1', love(newest('oa_love'))),
    // Submitting ends its flow, so there is no approver to read it.
    submit: false,
  },
  'qelzjllx/Apply': { input: { lx_memo, ...filing }, expected: started({ lx_memo }) },
  'suggest/Apply': legacy(
    ['suggest/addMainInfo', 'suggest/updateMainInfo'],
    ['oa_suggest', 'oa_suggest_id'],
    '建议提报表',
    suggestion,
  ),
  'zjllx/Apply': legacy(
    ['zjllx/addMainInfo', 'zjllx/updateMainInfo'],
    ['oa_zjllx', 'oa_zjllx_id'],
    '总经理热线',
    { lx_memo },
  ),
  'qssq/Apply': {
    ...legacy(['qssq/SaveMainInfo', 'qssq/UpdateMainInfo'], ['first_qssq', 'qsid'], '自定义审批', {
      in_memo: '借用投影仪',
    }),
    // This next-step page has no preselected step.
    submit: () => takeStep('nextbtn', { step: '大区经理审批', person: '王建国' }),
  },
})
