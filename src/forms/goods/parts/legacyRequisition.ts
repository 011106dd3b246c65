/*
 * Assembles the form options for requests that are stored through a controller's own methods
 * instead of the general record calls. The caller names the controller, the record's key and the
 * lines; the lines become the list `chanplist`, which is tied to the record by that key.
 */
import { controllerRows, rowList, type Fields } from '../../engine'
import { emptyKey } from '../../parts/emptyKey'

interface Lines {
  title: string
  table: string
  fields: Fields
}

/** Shared by the two legacy requisitions, whose controller stores the record and its lines. */
export function legacyRequisition(controller: string, key: string, lines: Lines) {
  // Follows from the table: `oa_wp_ly_dtl` gives `oa_wp_ly_dtl_id`. An update sends it with the
  // record's key and the line's fields, a removal sends it alone.
  const lineKey = `${lines.table}_id`
  const chanplist = rowList({
    ...lines,
    store: controllerRows(controller, {
      parent: key,
      embedded: 'chanplist',
      list: ['GetMXList', (request) => ({ [key]: request })],
      add: ['addSubInfo'],
      update: ['updateSubInfo', [lineKey, key, ...Object.keys(lines.fields)]],
      remove: ['delSubInfo', [lineKey]],
    }),
  })
  return {
    controller,
    key,
    members: { load: 'getdetail', add: 'addMainInfo', update: 'updateMainInfo' },
    logAfter: 'save',
    removesFiles: 'Common/DelFile',
    removesAll: true,
    checks: [['in_sp_caption', '请填写请示标题!']],
    lists: { chanplist },
    onLoad: emptyKey(key),
  } as const
}
