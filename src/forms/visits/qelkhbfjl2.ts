/*
 * Builds a visit form on top of the shared definition. The shared options are spread first and
 * then partly replaced, so a replacement that still needs the shared behaviour has to take it from
 * base explicitly, as checks, photos, onLoad, before and next do. The limits are read on load, and
 * checkcanstart joins the shared check before a save.
 */
import { day } from '../../core/utils/dates'
import { storage } from '../../platform/storage'
import { textarea, group, lookup, requestForm, display } from '../engine'
import { addedOnly } from './parts/addedRows'
import { checkcanstart, limits, readLimits } from './parts/limits'
import { findings, meeting, resultCaption, visit, visitPlace, visitType } from './parts/visit'
import { contributions, displays, newProducts, persons, stock } from './parts/visitRows'

/**
 * Kept in a constant because the form below reuses single parts of it. The three names become
 * varchar columns of the save procedure.
 */
const base = visit(['visit_way', 'medicine_msg', 'stopmedicine_msg'], {
  integer: 'int',
  url: 'funclistquery_url',
})

const products = (query?: Record<string, string>) => ({ ...addedOnly(newProducts(query)), folded: 'sheet4' })

/** 客户拜访 with medication notes. Visits must be 15 minutes apart, and photos taken on the same day. */
export default requestForm({
  ...base,
  fields: {
    ...limits,
    ...meeting,
    ...visitPlace({
      // Spread after meeting, these position fields replace the ones meeting already holds.
      onFix(fix, { page }) {
        if (page.set === 'views_wf2') storage.set('$postition', JSON.stringify(fix))
      },
    }),
    ...visitType,
    make_date: display('创建日期', { saved: false, loaded: true, format: day }),
    ...group('拜访情况', {
      ...findings,
      visit_result: lookup('拜访成果：', 'GetBFJG', resultCaption),
      medicine_msg: textarea('用药情况：'),
      stopmedicine_msg: textarea('停药情况：'),
    }),
    tooLate: display('拜访照片', { saved: false }),
  },
  checks: [...base.checks, ['unit_lx', '请录入客户类型!']],
  lists: {
    khlist: persons,
    jxclist: stock,
    chanplist: { ...contributions, folded: 'sheet3' },
    gglist: { ...addedOnly(displays), folded: 'sheet7' },
    xcplist: products(),
  },
  photos: {
    ...base.photos,
    // Compared strictly, so a flag that arrives as the text "1" does not open the gallery.
    gallery: ({ showphotoup_flag }) => showphotoup_flag === 1,
  },
  lock: { record: 'ended', rows: 'ended', files: ['ended', ({ record }) => !record.showimgupload] },
  // The shared part fills in visit_time before its first await, so readLimits already starts with
  // the date in place.
  onLoad: (form) => Promise.all([base.onLoad(form), readLimits(form)]),
  before: { ...base.before, save: [base.before.save, checkcanstart] },
  next: { ...base.next, to: 'nobody' },
  views_wf2: { lists: { xcplist: products({ toBase64: 'true' }) } },
})
