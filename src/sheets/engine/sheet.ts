/*
 * Turns a declarative description of a sheet into a page family with a single path pattern. The
 * shared form page serves it, and receives as props the merged definition and a kind that is the
 * same for every sheet. The definition is put together from the defaults, then the caller's
 * options, then the fields wrapped with their control names.
 */
import { sheetApi } from '../../core/sheets/sheetApi'
import type { Fields } from '../../fields'
import { applyPatches, type PageDefinition, type FormOptions } from '../../forms/engine/definition'
import FormPage from '../../forms/engine/FormPage.vue'
import type { PageFamily } from '../../pages/family'
import type { KeyedList } from '../../rows/rowList'
import { companionOf, isSelect, withControls } from './binding'
import { createAdapter, newSheetHeader, type SheetHeader, type SheetOptions } from './adapter'

const kind = { blank: newSheetHeader, createAdapter, api: sheetApi, inlineErrorsOnly: true }

const defaults: Partial<PageDefinition> = {
  saveControl: 'btnStartFlow',
  // Lists are reloaded only after a later save, not the first one. Nothing awaits the loads, so
  // the hook returns at once.
  onSaved(form, wasNew) {
    if (!wasNew) for (const list of Object.values(form.lists)) void list.load()
  },
}

type Sheet<F extends Fields, L extends string> = { fields: F; lists?: Record<L, KeyedList> } & NoInfer<
  FormOptions<F, SheetHeader, L, SheetOptions>
>

/** Defines a grid sheet. Its page is named after its file. */
export function sheet<F extends Fields, L extends string = never>(options: Sheet<F, L>): PageFamily {
  const { title, fields } = options
  // A plain field such as memo gets the control name ctr_memo; a select is named after its
  // companion instead.
  const definition = applyPatches(
    { ...defaults, heading: `${title}申请表` },
    options as unknown as PageDefinition,
    {
      fields: withControls(fields, (name) => `ctr_${isSelect(fields, name) ? companionOf(name) : name}`),
    },
  )
  return { 'jqviews/*': { component: FormPage, props: { definition, kind } } }
}
