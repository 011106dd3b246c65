/*
 * Lists an employee's training exams and stores the scores. The function and the legacy service
 * for saving share one handler, which finds the row through ownRow and so refuses another
 * employee's exam. The demo rows start without a score, and saving fills that column in.
 */
import { serverFunction, type Functions } from '../../server/functions/function'
import { tableRows } from '../../server/functions/tables'
import { modelService, type LegacyCall, type LegacyService } from '../../server/legacy/call'
import { id, object, text } from '../../server/schema'
import type { Firm } from '../../server/service'
import { ownRow } from './owned'

const [table, key] = ['train_course_ks', 'train_course_ks_id']

/**
 * Both callers' schemas yield the same two fields. The score is stored as the text that was sent,
 * and a later one replaces it.
 */
function saveScore(score: { in_course_ks_id: number; in_course_df: string }, call: LegacyCall) {
  ownRow(call, table, key, score.in_course_ks_id).course_df = score.in_course_df
  return {}
}

export const examFunctions: Functions = {
  GetMyCurCourseKSInfo: tableRows(table, { in_employee_id: 'varchar' }),
  pro_my_course_ks_edit: serverFunction({ in_course_ks_id: 'int', in_course_df: 'varchar' }, saveScore),
}

export const examServices: Record<string, LegacyService> = {
  'myarch/getksinfo': modelService(object({}), (_, { tables, user }) =>
    tables.find(table, 'employee_id', user.employee_id),
  ),
  'myarch/updateKSInfo': modelService(object({ in_course_ks_id: id, in_course_df: text }), saveScore),
}

/** Creates an exam for every representative. */
export function addExams({ tables, people }: Firm) {
  for (const { employee_id, employee_name, dep_name, station_name } of people) {
    // The ending decides: 杭州销售代表 gets an exam, while a post such as 大区经理 is passed over.
    if (!station_name.endsWith('代表')) continue
    // The row carries employee_id because ownRow and the legacy list both match on it.
    tables.insert(table, key, {
      employee_id,
      employee_name,
      dep_station_memo: `${dep_name} ${station_name}`,
      train_no: 'PX-0412',
      train_title: '销售代表产品知识培训',
      course_name: '心血管用药基础',
      course_room: '总部三楼培训室',
      course_content: '重点产品的适应症、用法用量和常见问题',
      course_df: '',
    })
  }
}
