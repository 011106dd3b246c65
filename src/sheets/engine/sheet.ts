import { sheetOffice } from '../../core/sheetoffice'
import type { Fields } from '../../fields'
import { patched, type PageDefinition, type Said } from '../../forms/engine/definition'
import FormPage from '../../forms/engine/FormPage.vue'
import type { PageFamily } from '../../pages/family'
import type { KeyedList } from '../../rows/rowlist'
import { companionOf, isSelect, withControls } from './binding'
import { keep, newSheetHeader, type SheetHeader, type SheetRules } from './keep'

const kind = { blank: newSheetHeader, keep, office: sheetOffice, objectsQuietly: true }

const frame: Partial<PageDefinition> = {
  saveControl: 'btnStartFlow',
  saved(form, wasNew) {
    if (!wasNew) for (const list of Object.values(form.lists)) void list.load()
  },
}

type Sheet<F extends Fields, L extends string> = { fields: F; lists?: Record<L, KeyedList> } & NoInfer<
  Said<F, SheetHeader, L, SheetRules>
>

/** A grid sheet, whose page has its file's name. */
export function sheet<F extends Fields, L extends string = never>(said: Sheet<F, L>): PageFamily {
  const { title, fields } = said
  const definition = patched({ ...frame, heading: `${title}申请表` }, said as unknown as PageDefinition, {
    fields: withControls(fields, (name) => `ctr_${isSelect(fields, name) ? companionOf(name) : name}`),
  })
  return { 'jqviews/*': { component: FormPage, props: { definition, kind } } }
}
