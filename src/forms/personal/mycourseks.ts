import { rowOf } from '../../core/answers'
import { callController } from '../../core/firstserver'
import { answerOf } from '../../core/office'
import { toast } from '../../platform/dialogs'
import { recordForm } from '../engine'
import { courseExam } from './parts/exam'
import { firstFileServer } from './parts/fileServers'

export default recordForm({
  ...courseExam(firstFileServer),
  async begins() {
    const answer = await answerOf(await callController('myarch', 'getksinfo', {}), { first: 'errorMsgTxt' })
    return answer && (rowOf(answer) ?? {})
  },
  sending: ({ record }) => ({
    write: (key) =>
      callController('myarch', 'updateKSInfo', { in_course_ks_id: key, in_course_df: record.course_df }),
  }),
  tellsSaved: () => toast('提交成功'),
  saved: ({ page }) => page.close(),
})
