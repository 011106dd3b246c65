import type { Ref } from 'vue'
import { sendPhotos } from '../../attachments/attachments'
import { acceptedRow, type Outcome } from '../../core/api/transport'
import { allChecks, reportValidity, validationErrors, type ValidationError } from '../../fields/checks'
import { labelOf, savedNames } from '../../fields/field'
import { stack } from '../../pages/pages'
import { alert, confirm, during, toast } from '../../platform/dialogs'
import type { KeyedList, Rows } from '../../rows/rowList'
import { describeEdits } from './concurrentEdits'
import type { Form } from './form'
import { passesGuards } from './guards'
import type { Locked } from './lock'
import type { useStored } from './stored'

/**
 * How a save ended: true if all is stored, false if something was refused or a write got lost, and undefined if it stopped
 * before writing, because a read got lost or the user has to look first: at a photo, or at what others have done. Pass it on
 * as it is: `!result` mixes up the last two.
 */
export type SaveResult = boolean | undefined

/** What saving needs besides the form itself. */
interface Internals {
  stored: ReturnType<typeof useStored>
  /** The locks that follow from the rules alone. An unfinished save locks more. */
  ruleLocks: Readonly<Ref<Locked>>
  /**
   * Whether every save reads the request's status again. The default lock of its rows alone isn't worth a request, but
   * an approver's save always reads it.
   */
  readsStatus: boolean
  /** Whether the record has been saved on this page. */
  wasSaved: Ref<boolean>
  /** Show field errors inline only, without an alert. */
  inlineErrorsOnly?: boolean
  /** Loads the rows and attachments, which need a complete record. */
  loadParts(): void
}

export type Saving = ReturnType<typeof useSaving>

/** Checks a form's record, section and rows, and saves what is unsaved. */
export function useSaving(form: Form, internals: Internals) {
  const { definition, page, formState, store, flow, lists, tab, isNew, locked, unfinished } = form
  const { stored, ruleLocks, readsStatus, wasSaved, inlineErrorsOnly, loadParts } = internals
  const { fields, section } = definition
  const ownFields = { ...section?.fields, ...fields }
  const allFields = { ...flow?.header, ...ownFields }
  const sectionNames = Object.keys(section?.fields ?? {})

  /** The fields that a save sends now. Only these can be unsaved. */
  function sentNames() {
    // Display-only header fields never count as edits: the request's number may arrive during the first save.
    const header = Object.entries(flow?.header ?? {}).filter(([, { is }]) => is !== 'display')
    return [...(flow?.sendsHeader() ? header.map(([name]) => name) : []), ...savedNames(fields)]
  }
  const isRecordDirty = () => !!store.save && !locked.value.record && stored.isDirty(sentNames())
  const isSectionDirty = () => stored.isDirty(sectionNames)
  const isComplete = () => !isNew.value && !unfinished.value

  async function report(errors: readonly ValidationError[]): Promise<boolean> {
    const field = allFields[errors[0]?.field ?? '']
    // Below a step page, an error beside its field can't be seen.
    if (inlineErrorsOnly && field && stack.at(-1) !== page)
      await alert(`${labelOf(field)}：${errors[0]?.message}`)
    return reportValidity(formState, errors, inlineErrorsOnly)
  }

  /** Checks the record, and shows the errors. Of the header, only what a save sends is asked for. */
  async function validate(): Promise<boolean> {
    stored.recalculate(isNew.value)
    const checks = allChecks(fields, definition.checks).filter(
      (check) => typeof check === 'function' || check[0] in fields || !flow || flow.sendsHeader(),
    )
    const errors = validationErrors(allFields, checks, formState, form)
    if (errors.length) tab.value = 'main'
    return (await report(errors)) && passesGuards(form, 'save')
  }

  /** Shows format errors in the user's input, which block even a save that skips the checks. */
  function validateFormat() {
    stored.recalculate(isNew.value)
    return report(validationErrors(ownFields, [], formState, form))
  }

  /**
   * Reads the status again: the request may have been sent on, withdrawn or ended elsewhere, which can lock it. Then the
   * steps that the user may take are read, too.
   */
  async function readStatus() {
    if (!flow || (!readsStatus && !flow.decides())) return undefined
    const [status, entries] = [flow.status(), flow.ideas().length]
    const outcome = await flow.readStatus?.()
    if (flow.status() !== status || (entries && flow.ideas().length !== entries)) await flow.buttons?.load()
    return outcome
  }

  /** Whether the status that was just read leaves the user's changes possible. Otherwise they are told. */
  async function allowsChanges(status: Outcome | undefined, isOpen: () => boolean): Promise<boolean> {
    if (status?.is === 'lost') return false
    if (!status || isOpen()) return true
    await alert(`单据已在别处办理，现为“${flow?.status()}”，不能再修改`)
    return false
  }

  /** A save sends every column, so concurrent edits are merged first. Returns whether to go on saving. */
  async function mergeEdits(
    part: 'record' | 'rows',
    sent: readonly string[],
    recheck = async () => true,
  ): Promise<SaveResult> {
    if (isNew.value) return true
    const [outcome, status] = await during('保存中...', () =>
      Promise.all([store.fetchRecord?.(), readStatus()]),
    )
    if (outcome?.is === 'lost' || !(await allowsChanges(status, () => !ruleLocks.value[part])))
      return undefined
    const row = outcome && acceptedRow(outcome)
    if (!row) return true
    const compared = { ...(flow?.sendsHeader() && flow.header), ...ownFields }
    const edits = describeEdits(stored.merge(row, compared), compared, sent, formState)
    if (!edits.length) return true
    const goesOn = await confirm(['单据已被他人修改', ...edits].join('\n'), '继续保存', '先看看')
    return goesOn ? recheck() : undefined
  }

  /** Completes an earlier save whose follow-up is still outstanding. */
  async function complete(): Promise<boolean> {
    if (!unfinished.value) return true
    await definition.followUp?.send(form)
    if (unfinished.value) return false
    loadParts()
    return true
  }

  /** Writes the record. `checks` is false for a save that skips them; `quiet` omits the success message. */
  async function write({ quiet = false, checks = true } = {}): Promise<SaveResult> {
    const [wasNew, wasComplete] = [isNew.value, isComplete()]
    const sent = sentNames()
    const goesOn = await mergeEdits('record', sent, checks ? validate : undefined)
    if (!goesOn) return goesOn
    await definition.beforeSave?.(form)
    const isSaved = await stored.saving(sent, async () => !!(await store.save?.({ quiet })))
    wasSaved.value ||= isSaved
    // The hooks below may change the record, which must not count as unsaved input. What the user types does.
    if (isSaved) {
      stored.isTouched.value = stored.isDirty([...sentNames(), ...sectionNames])
      formState.validation.errors = {}
    } else void definition.onSaveFailed?.(form)
    // A failed save may still have created the record, though without the latest changes.
    if (isSaved || wasNew !== isNew.value) await definition.onSaved?.(form, wasNew)
    if (isSaved && unfinished.value) await definition.followUp?.send(form)
    if (!wasComplete && isComplete()) loadParts()
    return isSaved && isComplete()
  }

  async function saveSection(): Promise<SaveResult> {
    if (!(await validateFormat())) return false
    const goesOn = await mergeEdits('rows', sectionNames)
    const send = async () => !!(await during('保存中...', async () => section?.save(form, stored.values())))
    return goesOn && stored.saving(sectionNames, send)
  }

  /** Runs a task on each row that is being edited, on its tab. Where it fails, that tab stays open. */
  async function forOpenRows(task: (list: Rows) => Promise<SaveResult>): Promise<SaveResult> {
    for (const [name, list] of Object.entries(lists)) {
      if (!list.isDirty()) continue
      const openTab = tab.value
      form.showList(name)
      const isDone = await task(list)
      if (!isDone) return isDone
      tab.value = openTab
    }
    return true
  }

  function saveRows() {
    for (const list of Object.values(lists)) if (!list.isDirty()) list.cancel()
    return forOpenRows((list) => list.save())
  }

  /** Makes sure that the user has seen the rows as the approver will, including any duplicates. */
  async function reviewAddedRows(): Promise<boolean> {
    for (const [name, list] of Object.entries(lists)) {
      const error = await during('', list.checkAdded)
      if (!error) continue
      form.showList(name)
      await alert(error)
      return false
    }
    return true
  }

  const arePartsDirty = () => isSectionDirty() || Object.values(lists).some((list) => list.isDirty())

  /**
   * Saves everything unsaved, each part as its own button would. `withRecord` is false if the record is saved by
   * itself later; `reviewsRows` stops at rows that the server has stored twice.
   */
  async function saveAll({ withRecord = true, reviewsRows = false } = {}): Promise<SaveResult> {
    const saveRecord = async () =>
      !withRecord || (!isNew.value && !isRecordDirty()) || ((await validate()) && write({ quiet: true }))
    return (
      (await saveRecord()) &&
      (await saveRows()) &&
      (!isSectionDirty() || (await saveSection())) &&
      (!reviewsRows || (await reviewAddedRows())) &&
      // Saved or reloaded rows can change the record again, such as a total.
      (await saveRecord()) &&
      ((await sendPhotos(page)) || undefined)
    )
  }

  return {
    isDirty: () => isRecordDirty() || arePartsDirty() || !!store.isDirty?.(),
    isStillOpen: async (list: KeyedList) => allowsChanges(await readStatus(), () => form.isEditable(list)),
    complete,
    saveAll,

    /** Saves the record, changed or not, and whatever else is unsaved. Its success isn't reported before the whole is saved. */
    async save() {
      const hasParts = arePartsDirty()
      const isSaved =
        (await validate()) &&
        (await write({ quiet: hasParts })) &&
        (hasParts ? await saveAll() : await sendPhotos(page))
      if (isSaved && hasParts) toast('保存成功')
    },

    /** Saves the section, changed or not, and then whatever else is unsaved. */
    async saveSection() {
      if ((await saveSection()) && (await saveAll())) void alert('保存成功')
    },

    /** Shows what others have changed since the record was loaded. */
    reviewEdits: () => mergeEdits('record', sentNames()),

    /** Saves the record silently and without its checks. */
    saveUnchecked: async (): Promise<SaveResult> =>
      (await validateFormat()) && write({ quiet: true, checks: false }),

    /** Whether everything unsaved can be saved. Otherwise the errors are shown. */
    canSaveAll: async (): Promise<SaveResult> =>
      (!isRecordDirty() || (await validate())) &&
      (await forOpenRows((list) => list.validate())) &&
      (!isSectionDirty() || validateFormat()),
  }
}
