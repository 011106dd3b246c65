/*
 * Connects the personal file form to the myarch controller of the legacy server. Reading, adding,
 * updating and submitting go through fetchRecord and send, and the three row lists through store.
 * Since a user has one file, getdetail needs no key and also serves to find a file whose creation
 * was not confirmed.
 */
import { newKeyOf, rowOf, type Row } from '../../core/api/answers'
import { callController } from '../../core/legacy/server'
import { answerOrAlert } from '../../core/api/apiClient'
import { controllerRows, group, hiddenKey, recordForm, text } from '../engine'
import {
  basicChecks,
  contact,
  education,
  home,
  household,
  identity,
  remarks,
  salaryCard,
} from './parts/fields'
import { legacyFileServer } from './parts/fileServers'
import { papers } from './parts/papers'
import { familyRows, studyRows, workRows } from './parts/rows'
import { submitButton } from './parts/submission'

const key = 'employee_arch_id'

const fetchRecord = () => callController('myarch', 'getdetail', {})

/** The user's personal file, or only their identity if they have none yet. */
async function fetchOwnFile() {
  const answer = await answerOrAlert(await fetchRecord(), { prefer: 'errorMsgTxt' })
  // An answer without a row becomes an empty record, so the form still opens and the user can
  // create a file.
  return answer && (rowOf(answer) ?? {})
}

/**
 * The key is set after the spread and so replaces the one in the columns. A key of 0 or undefined
 * makes isNew true.
 */
const send = (member: string, file: Row, employee_arch_id: unknown) =>
  callController('myarch', member, { ...file, employee_arch_id, isNew: !employee_arch_id })

const store = (list: string, add: string, update: string) =>
  controllerRows('myarch', {
    parent: key,
    list: [list, (id) => ({ [key]: id })],
    add: [add],
    update: [update],
  })

/** The legacy personal file, which users create themselves if they have none. */
export default recordForm({
  title: '档案',
  key,
  recordApi: ({ columns, assign }) => ({
    fetchRecord,
    write: (id) => send(id ? 'updateMainInfo' : 'addMainInfo', columns(), id),
    newKey(answer) {
      // The server assigns the employee, and attachments are stored under that id, so the record
      // has to take it over.
      assign(rowOf(answer) ?? {}, ['employee_id'])
      return newKeyOf(answer, key)
    },
    // Looks for a file that an earlier add may have created although its answer was lost. A failed
    // request is returned as it is, so that it does not pass for "no file".
    async findSimilar() {
      const outcome = await fetchRecord()
      if (outcome.is !== 'accepted') return outcome
      const file = rowOf(outcome.answer)
      if (file) assign(file, ['employee_id'])
      return { ...outcome, answer: { executedModel: [file] } }
    },
  }),
  mayExist: true,
  loadInitial: fetchOwnFile,
  fields: {
    employee_arch_id: hiddenKey(0, { saved: false }),
    employee_id: hiddenKey(0),
    employee_name: text('姓名'),
    ...identity,
    ...group('户籍与住址', { ...household, ...home }),
    ...group('联系方式', contact),
    ...group('学历', education),
    ...group('工资与社保', { ...salaryCard, sb_area: text('社保缴纳地') }),
    ...remarks,
    ...papers(legacyFileServer),
  },
  checks: [...basicChecks, ['sb_pay', '请录入工资银行帐号信息！']],
  // The photos and documents stay hidden until the record holds this key.
  onSaved: (form) => (form.record.employee_arch_id = form.key()),
  lists: {
    familylist: familyRows(store('GetFamilyList', 'addSubInfo', 'updateSubInfo'), [
      '爱人',
      '子女',
      '父亲',
      '母亲',
      '其他',
    ]),
    worklist: workRows(store('GetWorkList', 'addWorkInfo', 'updateWorkInfo')),
    studylist: studyRows(store('GetStudyList', 'addStudyInfo', 'updateStudyInfo')),
  },
  // With true, the submission carries the changed columns itself.
  actions: (form) => [submitButton(form, () => send('main_submit', form.columns(), form.key()), true)],
  pages: { Apply: {} },
})
