/*
 * Opens the paper of an exam from its to-do, through a single button whose label follows the state
 * of the record. Loading works out two flags: whether the user has begun answering and whether the
 * paper is closed. The paper's page reports back through the answered event and
 * callbackclosewindow, which set the first flag or close this page.
 */
import { signedInUser } from '../../core/api/baseInfo'
import { ignoreLost } from '../../core/api/networkErrors'
import { findPage, fire } from '../../pages/pages'
import { hidden, hiddenKey, requestForm } from '../engine'
import { isClosedFor, readAnswers, toDoIds } from './parts/exam'

/** 培训考试: the to-do of an exam, from which its paper is opened. */
export default requestForm({
  title: '培训考试',
  table: 'oa_question',
  fields: {
    question_templet_id: hiddenKey(),
    continuetest: hidden(false, { saved: false }),
    isClosed: hidden(false, { saved: false }),
  },
  lock: { record: 'always' },
  buttons: [],
  async onLoad({ page, api, record, isNew, flow }) {
    page.events.answered = () => (record.continuetest = true)
    page.answers.callbackclosewindow = () => {
      fire(findPage('toberead'), 'freshlist')
      page.close()
    }
    if (isNew.value) return
    const progress = { status: flow?.status(), ideas: flow?.ideas() }
    // A first verdict without the user, which holds while the requests below are pending.
    record.isClosed = isClosedFor(progress)
    const [answers = [], user] = await ignoreLost(() =>
      Promise.all([readAnswers(api, record.buzPKID), signedInUser(api)]),
    )
    // Keeps a true that the answered event may have set while the answers were loading.
    record.continuetest ||= !!answers.length
    record.isClosed = isClosedFor({ ...progress, user })
  },
  actions({ page, record: { buzPKID, question_templet_id, continuetest, isClosed } }) {
    const label = continuetest ? '继续考试' : '开始考试'
    return [
      !!question_templet_id && {
        id: continuetest ? 'continuepxks' : 'startpxks',
        label: isClosed ? '查看试卷' : label,
        run: () => page.open('Examine2', { ...toDoIds(page), buzPKID, question_templet_id }),
      },
    ]
  },
  pages: { Examine1: {} },
})
