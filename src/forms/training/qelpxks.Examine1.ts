import { silently } from '../../core/api/networkErrors'
import { findPage, fire } from '../../pages/pages'
import { hidden, hiddenKey, requestForm } from '../engine'
import { isClosedFor, readAnswers, toDoIds } from './parts/exam'

/** 培训考试: the to-do of an exam, from which its paper is opened. */
export default requestForm({
  title: '培训考试',
  table: 'oa_question',
  fields: { question_templet_id: hiddenKey(), continuetest: hidden(false, { saved: false }) },
  lock: { record: 'always' },
  buttons: [],
  async onLoad({ page, api, record, isNew }) {
    page.events.answered = () => (record.continuetest = true)
    page.answers.callbackclosewindow = () => {
      fire(findPage('toberead'), 'freshlist')
      page.close()
    }
    if (isNew.value) return
    const answers = await silently(() => readAnswers(api, record.buzPKID))
    record.continuetest ||= !!answers?.length
  },
  actions({ page, flow, record: { buzPKID, question_templet_id, continuetest } }) {
    const label = continuetest ? '继续考试' : '开始考试'
    return [
      !!question_templet_id && {
        id: continuetest ? 'continuepxks' : 'startpxks',
        label: isClosedFor(page, flow?.status()) ? '查看试卷' : label,
        run: () => page.open('Examine2', { ...toDoIds(page), buzPKID, question_templet_id }),
      },
    ]
  },
  pages: { Examine1: {} },
})
