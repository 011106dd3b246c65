/*
 * Runs the course exam form against the legacy server, which finds the user's exam without a key,
 * and closes the page after a successful save.
 */
import { rowOf } from '../../core/api/answers'
import { callController } from '../../core/legacy/server'
import { answerOrAlert } from '../../core/api/apiClient'
import { toast } from '../../platform/dialogs'
import { recordForm } from '../engine'
import { courseExam } from './parts/exam'
import { legacyFileServer } from './parts/fileServers'

export default recordForm({
  ...courseExam(legacyFileServer),
  async loadInitial() {
    const answer = await answerOrAlert(await callController('myarch', 'getksinfo', {}), {
      prefer: 'errorMsgTxt',
    })
    return answer && (rowOf(answer) ?? {})
  },
  // Only the key and the score are sent, since the other fields are for display.
  recordApi: ({ record }) => ({
    write: (key) =>
      callController('myarch', 'updateKSInfo', { in_course_ks_id: key, in_course_df: record.course_df }),
  }),
  notifySaved: () => toast('提交成功'),
  onSaved: ({ page }) => page.close(),
})
