/*
 * Shows the signed-in user's current exam and saves its course_df through a procedure, adding its
 * own loading and writing to the shared courseExam settings.
 */
import { signedInUser } from '../../core/api/baseInfo'
import { callProcedure, rowsFrom } from '../../core/api/queries'
import { alert } from '../../platform/dialogs'
import { recordForm } from '../engine'
import { courseExam } from './parts/exam'
import { fileService } from './parts/fileServers'

export default recordForm({
  ...courseExam(fileService),
  async loadInitial({ api }) {
    const user = await signedInUser(api)
    if (!user) return
    const exams = await rowsFrom(api, 'funclistquery_url2', 'GetMyCurCourseKSInfo', [
      ['in_employee_id', 'varchar', user.employeeID],
    ])
    // An answer without rows gives an empty record, while a missing answer is passed on as it is,
    // so the two stay distinguishable.
    return exams && (exams[0] ?? {})
  },
  recordApi: ({ api, record }) => ({
    async write(key) {
      const outcome = await callProcedure(api, 'pro_my_course_ks_edit', [
        ['in_course_ks_id', 'integer', key],
        ['in_course_df', 'varchar', record.course_df],
      ])
      // A refusal keeps its other details but gets a fixed message; other outcomes pass through
      // unchanged.
      return outcome.is === 'refused'
        ? { ...outcome, answer: { errorMsg: '保存失败请联系系统管理员' } }
        : outcome
    },
  }),
  notifySaved: () => alert('保存成功'),
})
