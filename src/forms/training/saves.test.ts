/*
 * Checks what two training forms send when they are saved, by giving testSaves the input and the
 * expected request for each. The values of the challenge that the input lacks, such as its level
 * and texts, must come from the stage lookups.
 */
import {
  called,
  mine,
  newest,
  photo,
  press,
  reply,
  sendOn,
  started,
  startedWith,
  stored,
  testSaves,
} from '../../../tests/forms'

/**
 * The procedure's parameters as pairs of type and value. Just the key varies: 0 for the first
 * save, then the key of the newest row, so that the second save updates the same challenge.
 */
const challenge = (key: unknown) =>
  ({
    in_oa_hr_level_id: ['int', key],
    in_dep_id: ['int', mine('dep_id')],
    in_dep_name: ['varchar', '浙江省区'],
    in_dep_code: ['varchar', ''],
    in_employee_id: ['int', mine('employee_id')],
    in_employee_no: ['varchar', 'A001'],
    in_employee_name: ['varchar', '陈晓雯'],
    in_dep_station_id: ['int', mine('station_id')],
    in_dep_station_name: ['varchar', '杭州销售代表'],
    in_hr_level_id: ['int', 1],
    in_hr_level_name: ['varchar', '初级代表'],
    in_hr_level_dtl_id: ['int', 4],
    in_hr_level_dtl_name: ['varchar', '第二关 独立开发'],
    in_hr_level_order: ['int', 2],
    in_hr_level_memo: ['varchar', '带教一名新同事'],
    in_level_memo: ['varchar', '本季度完成'],
    in_str1: ['varchar', '新开发终端五家\n季度回款三十万元\n'],
    in_str2: ['varchar', '三个月内完成\n'],
    in_str3: ['varchar', '每月向上级汇报一次\n'],
    in_next_mb: ['varchar', ''],
  }) as const

testSaves({
  'qelkssc/Apply': {
    input: { sclx: '学历证明', bz: '两页答卷' },
    expected: started({
      sclx: '学历证明',
      sclxid: stored('hr_up_class', 'hr_up_class_id', { hr_up_class_name: '学历证明' }),
      bz: '两页答卷',
    }),
    // Going on without an attachment must be refused first, and succeed once a photo is there.
    async submit() {
      await press('nextbtn')
      await reply('请上传文件')
      await photo()
      await sendOn()
    },
  },
  'qelxygcg/Apply': {
    input: { level_memo: '本季度完成' },
    expected: startedWith(challenge(0)),
    secondSave: called('pro_oa_hr_level_edit', challenge(newest('oa_hr_level'))),
    expectedText: { hr_level_dtl_name: '第二关', str1: '季度回款三十万元' },
  },
})
