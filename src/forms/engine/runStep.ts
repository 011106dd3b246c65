import { sendPhotos } from '../../attachments/attachments'
import { unlessLost } from '../../core/api/networkErrors'
import type { Page } from '../../pages/pages'
import { alert, confirm } from '../../platform/dialogs'
import type { StepAction, StepKind } from './adapter'
import type { Form } from './form'
import { passesGuards } from './guards'
import type { SaveResult, Saving } from './saving'

/**
 * What a step needs. 'saved': all changes are saved before its page opens, since the next steps can depend on the record.
 * 'valid': the record must pass its checks before the user is asked to confirm, and is saved after that. Any other step
 * works on an incomplete record, too.
 */
const requirements: Partial<Record<StepKind, 'saved' | 'valid'>> = {
  next: 'saved',
  over: 'saved',
  HqYes: 'valid',
  HqNo: 'valid',
}

/** The user may give up what is refused, but not what got lost, nor a photo. */
async function saveOrDiscard(page: Page, save: () => Promise<SaveResult>): Promise<SaveResult> {
  if (!(await sendPhotos(page))) return undefined
  const saved = await unlessLost(save)
  return saved === false ? confirm('还有修改没有保存，放弃后继续办理吗？', '放弃修改', '返回修改') : saved
}

/**
 * Runs a workflow step: saves what it needs, runs its guards, and then the step itself. Most steps open a page or ask for
 * confirmation. When the user has confirmed, the workflow calls `beforeStep` (see `saveBeforeStep`), and sends the step if all is saved.
 */
export async function runStep(form: Form, saving: Saving, step: StepAction) {
  const { kind, run, isUnguarded, sendsRecord } = step
  const { definition, flow, isNew, page } = form
  // An earlier step may have succeeded without confirmation.
  if (flow && (await flow.flowActions.settle()) !== false) return
  if (isNew.value && definition.unsavedMessage) return alert(definition.unsavedMessage)

  const requires = requirements[kind]
  const savesLast = !isNew.value && !!definition.alwaysSaveBefore?.includes(kind)
  const save = () => saving.saveAll({ withRecord: !savesLast && !sendsRecord, reviewsRows: kind === 'next' })
  page.answers.beforeStep = async () =>
    kind === 'Del' || !!(await (requires ? save() : saveOrDiscard(page, save)))

  if (requires === 'saved' && !(await save())) return
  if (requires === 'valid' && !(await saving.canSaveAll())) return
  if (sendsRecord && !(await saving.reviewEdits())) return
  // The guards can ask for rows that only a complete record has.
  if (kind === 'next' && !(await saving.complete())) return
  if (!isUnguarded && !(await passesGuards(form, kind))) return
  if (savesLast && !(await saving.saveUnchecked())) return
  await run()
}
