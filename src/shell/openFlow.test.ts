/*
 * These tests check which page `openFlow` puts on the stack for each kind of row, place and moved
 * flow. Each case overlays a few fields on one base row, seeds `localStorage` with replacement
 * pages, and opens the flow from a page whose path decides the page set. The result is read back
 * from the shared `stack`, or from `shown` when no page may open, so both must be emptied between
 * tests.
 */
import { afterEach, expect, test } from 'vitest'
import { Page, stack } from '../pages/pages'
import { shown } from '../platform/dialogs'
import { openFlow, type FlowRow } from './openFlow'

/**
 * The two page names and the two bookmarks all differ, so an expected value shows which column was
 * used. Version 12 has no entry in `moved`, so a case that keeps it opens the page the row names.
 */
const request: FlowRow = {
  flow_versionid: 12,
  mobile_direct_view_name: 'qelwcsq/Examine',
  mobile_start_viewname: 'qelwcsq/Apply',
  buzpkid: 5,
  instanceid: 6,
  bookmark: 'step',
  clearbookmark: 'clear',
  todolistid: 7,
  flowid: 8,
  flow_attach_savetype: '1',
}
/**
 * Replacement pages by flow version, one for starting and one for approving. Version 13 appears
 * twice to pin down that the first match counts, since no case expects "second row". Version 14
 * has an empty approval page, and the mix of '13' and 14 lets numeric row versions meet both
 * types.
 */
const moved = [
  { flowversionid: '13', appPagePath: '../jqviews/kaw_start', appPagePathForAPPV: 'kaw_approve' },
  { flowversionid: '13', appPagePath: 'second row', appPagePathForAPPV: 'second row' },
  { flowversionid: 14, appPagePath: 'moved/Apply', appPagePathForAPPV: '' },
]

/**
 * Handling from the portal merges the sheet extras with the form extras, so each value is expected
 * under its short and its long name.
 */
const handling = {
  pi: 5,
  buzPKID: 5,
  bk: 'step',
  flow_bookmark: 'step',
  tid: 7,
  flow_todolistid: 7,
  fid: 8,
  flow_id: 8,
}
const place = (version: number) => ({ ins: 6, flow_instanceid: 6, fvi: version, flow_versionid: version })
/**
 * A page set's own list passes one family of names, not both: these short ones for a sheet, those
 * of `formHandling` for a form.
 */
const sheetHandling = { pi: 5, ins: 6, fvi: 13, bk: 'step', tid: 7, fid: 8 }
const formHandling = (flow_bookmark: string) => ({
  buzPKID: 5,
  flow_instanceid: 6,
  flow_versionid: 13,
  flow_bookmark,
  flow_todolistid: 7,
  flow_id: 8,
})
/**
 * The folder in front decides `opener.set`. Under `views_wf2` no replacement is looked up and no
 * name counts as a sheet.
 */
const [portal, home, menu, plainMenu, pageSetList, plainList] = [
  'jqviews/qel_myflowportal',
  'jqviews/qel_mainsubpage',
  'views/NewallApp',
  'views_wf2/NewallApp',
  'views/Newtoberead',
  'views_wf2/Newtoberead',
]

// `stack` and `shown` are imported objects that `openFlow` also uses, so they are changed in
// place. A page left over would break the next test, as the expected arrays must match in length.
afterEach(() => {
  stack.splice(0)
  localStorage.clear()
  Object.assign(shown, { dialogs: [], toast: '' })
})

// The columns are title, occasion, opener, changes to the row, then the expected path, id and
// extras. For example, the moved to-do item has version 13, so 'kaw_approve' replaces
// 'qelwcsq/Examine'; the 'kaw_' in it selects `jqviews/`, while the id remains the row's own page
// name. The sheet in the page set's list also has version 13, but its trimmed name 'kaw_x' is
// already a sheet, so no replacement is looked up.
test.each<[string, Parameters<typeof openFlow>[2], string, Partial<FlowRow>, string, string, object]>([
  [
    'a to-do item',
    'handle',
    portal,
    {},
    'views/qelwcsq/Examine',
    'qelwcsq/Examine',
    { ...place(12), ...handling, openfrom: 'qelwcsq/Examine' },
  ],
  [
    'a to-do item without a page for it',
    'handle',
    portal,
    { mobile_direct_view_name: '' },
    'views/qelwcsq/Apply',
    'qelwcsq/Apply',
    { ...place(12), ...handling, openfrom: 'qelwcsq/Apply' },
  ],
  [
    'a draft',
    'handle',
    portal,
    { bookmark: '' },
    'views/qelwcsq/Examine',
    'qelwcsq/Examine',
    { ...place(12), ...handling, bk: 'clear', flow_bookmark: 'clear', openfrom: 'qelwcsq/Examine' },
  ],
  [
    'a moved to-do item',
    'handle',
    portal,
    { flow_versionid: 13 },
    'jqviews/kaw_approve',
    'qelwcsq/Examine',
    { ...place(13), ...handling, openfrom: 'qelwcsq/Examine' },
  ],
  ['a request to look at', 'view', portal, {}, 'views/qelwcsq/Apply', 'qelwcsq/Apply', place(12)],
  [
    'a moved request to look at',
    'view',
    portal,
    { flow_versionid: 13 },
    'jqviews/kaw_start',
    'qelwcsq/Apply',
    place(13),
  ],
  [
    'a quick start',
    'quickStart',
    home,
    {},
    'views/qelwcsq/Apply',
    'views/qelwcsq/Apply',
    { flow_versionid: 12, flow_attach_savetype: 1, formUrl: home },
  ],
  [
    'the quick start of a sheet',
    'quickStart',
    home,
    { mobile_start_viewname: 'kaw_x' },
    'jqviews/kaw_x',
    'jqviews/kaw_x',
    { fvi: 12, openfrom: 'jqviews/kaw_x', flow_attach_savetype: 1, formUrl: home },
  ],
  [
    'a moved quick start of the older home page',
    'homeStart',
    'views/qelmainsubpage',
    { flow_versionid: 14 },
    'views/moved/Apply',
    'moved/Apply',
    { flow_versionid: 14, flow_attach_savetype: 1 },
  ],
  [
    'a start from the menu',
    'startMenu',
    menu,
    { flow_versionid: 14, mobile_start_viewname: '' },
    'views/moved/Apply',
    'moved/Apply',
    { flow_versionid: '14', flow_attach_savetype: '1' },
  ],
  [
    'a sheet in the menu',
    'startMenu',
    menu,
    { mobile_start_viewname: 'kaw_x' },
    'jqviews/kaw_x',
    'kaw_x',
    { fvi: '12', openfrom: 'kaw_x', flow_attach_savetype: '1' },
  ],
  [
    'a path from the root',
    'startMenu',
    menu,
    { mobile_start_viewname: '/views/qelzdsm/Apply' },
    'views/qelzdsm/Apply',
    '/views/qelzdsm/Apply',
    { flow_versionid: '12', flow_attach_savetype: '1' },
  ],
  [
    'a moved flow of the other back end',
    'startMenu',
    plainMenu,
    { flow_versionid: 13 },
    'views_wf2/qelwcsq/Apply',
    'qelwcsq/Apply',
    { flow_versionid: '13', flow_attach_savetype: '1' },
  ],
  [
    "a sheet in a page set's own list",
    'listedToDo',
    pageSetList,
    { flow_versionid: 13, mobile_direct_view_name: ' kaw_x ' },
    'jqviews/kaw_x',
    'kaw_x',
    { ...sheetHandling, openfrom: 'kaw_x' },
  ],
  [
    "a draft in a page set's own list",
    'listedOwn',
    plainList,
    { flow_versionid: 13, mobile_start_viewname: ' qelwcsq/Apply ' },
    'views_wf2/qelwcsq/Apply',
    'qelwcsq/Apply',
    formHandling('clear'),
  ],
])('%s', async (_, occasion, opener, row, path, id, extras) => {
  localStorage.setItem('$flowlist', JSON.stringify(moved))
  await openFlow(new Page(opener, {}, opener), { ...request, ...row }, occasion)
  expect(stack).toMatchObject([{ path, id }])
  // Compared in full, because an unexpected extra must fail as well. Types count too: a home page
  // passes the save type as the number 1, the menu as the string '1'.
  expect(stack[0]?.extras).toEqual(extras)
})

test('a flow whose page has been removed opens nothing', async () => {
  localStorage.setItem('$flowlist', JSON.stringify(moved))
  // The approval page of version 14 is replaced by an empty name. That empty name wins over the
  // row's 'qelwcsq/Examine', so `openFlow` ends in the toast instead of falling back.
  await openFlow(new Page(portal, {}, portal), { ...request, flow_versionid: 14 }, 'handle')
  expect(stack).toEqual([])
  expect(shown.toast).toBe('此功能正在开发中，敬请期待！')
})

test.each([pageSetList, plainList])(
  '%s refers to the PC for a request without a mobile page',
  async (list) => {
    localStorage.setItem('$flowlist', JSON.stringify(moved))
    // The blank name trims to nothing, which also skips the lookup in these lists. Otherwise
    // version 13 would lead to 'kaw_approve' instead of the alert.
    const item = { ...request, flow_versionid: 13, mobile_direct_view_name: ' ' }
    // Not awaited, because `openFlow` itself waits for the alert and nothing here closes it.
    void openFlow(new Page(list, {}, list), item, 'listedToDo')
    await expect
      .poll(() => shown.dialogs)
      .toMatchObject([{ message: '此流程无法在手机上审批，请到PC端处理！' }])
    expect(stack).toEqual([])
  },
)
