/*
 * Defines the form with which an employee takes on a stage. loadStage fills in the stage on
 * opening and runs again before a save, so a lookup that failed at first gets another chance.
 * Ending the challenge also consults the stored record, not just the screen. The checks return a
 * message or blocked to stop the action, and a falsy value to let it pass.
 */
import { rowOf } from '../../core/api/answers'
import { answerOrAlert } from '../../core/api/apiClient'
import { textOf } from '../../core/utils/values'
import { during } from '../../platform/dialogs'
import {
  blocked,
  textarea,
  requireFiles,
  isEmpty,
  hidden,
  hiddenKey,
  requestForm,
  display,
  type Form,
} from '../engine'
import { loadStage } from './parts/stage'

const isAtStep = ({ flow }: Form, actname: string) => flow?.ideas().at(-1)?.actname === actname

async function requireStage(form: Form) {
  const isLoaded = await during('', () => loadStage(form))
  // Tested before isLoaded, because without a stage name the texts are not even requested. The
  // second message is thus left for a known stage whose texts are missing.
  if (isEmpty(form.record.hr_level_dtl_name)) return '闯关所在关卡不能为空！'
  // The texts are copied only into a new record, so saving now would leave them empty.
  return !isLoaded && '本关的目标和规则没有加载成功，请稍后重试'
}

async function requireStoredTargets(form: Form) {
  const message = '请填写本关其他挑战目标保存后结束！'
  const { hr_level_dtl_id, hr_level_memo } = form.record
  // This stage and step are judged by the text on the form first, which saves a request. If the
  // text is there, the stored record is still tested below.
  if (Number(hr_level_dtl_id) === 4 && isEmpty(hr_level_memo) && isAtStep(form, '上级领导审批'))
    return message
  const outcome = await during('', async () => form.store.fetchRecord?.())
  const answer = outcome && (await answerOrAlert(outcome, { prefer: 'errorMsgTxt' }))
  // A text that was typed but not saved is not enough, since the fetched row is what counts.
  // Without an answer the action is blocked with no further message.
  return answer ? isEmpty(rowOf(answer)?.hr_level_memo) && message : blocked
}

/**
 * The stage texts end each item with a line break, so the last one is trimmed for display.
 */
const lines = (label: string) => display(label, { format: (text) => textOf(text).trimEnd() })

/** 我的冲关: an employee takes on the current stage of their career level. */
export default requestForm({
  title: '我的冲关',
  table: 'oa_hr_level',
  fields: {
    hr_level_id: hiddenKey(),
    hr_level_name: display('级别'),
    hr_level_dtl_id: hiddenKey(),
    hr_level_dtl_name: display('所在关卡'),
    hr_level_order: hiddenKey(),
    str1: lines('冲关目标'),
    str2: lines('规则'),
    str3: lines('反馈'),
    next_mb: display('下一目标'),
    hr_level_memo: textarea('本关其他挑战目标'),
    level_memo: textarea('备注'),
    hasLevel: hidden(false, { saved: false }),
    hasItems: hidden(false, { saved: false }),
  },
  procedure: {
    name: 'pro_oa_hr_level_edit',
    columns: {
      oa_hr_level_id: 'int',
      dep_id: 'int',
      dep_name: 'varchar',
      dep_code: 'varchar',
      employee_id: 'int',
      employee_no: 'varchar',
      employee_name: 'varchar',
      dep_station_id: 'int',
      dep_station_name: 'varchar',
      hr_level_id: 'int',
      hr_level_name: 'varchar',
      hr_level_dtl_id: 'int',
      hr_level_dtl_name: 'varchar',
      hr_level_order: 'int',
      hr_level_memo: 'varchar',
      level_memo: 'varchar',
      str1: 'varchar',
      str2: 'varchar',
      str3: 'varchar',
      next_mb: 'varchar',
    },
  },
  messages: { saved: 'alert', refused: 'errorMsg' },
  lock: { files: 'ended' },
  onLoad: loadStage,
  before: {
    save: requireStage,
    next: (form) => isAtStep(form, '发起人确认') && requireFiles('请上传附件后转下一步！')(form),
    over: requireStoredTargets,
  },
  pages: { Apply: {}, Examine: {} },
})
