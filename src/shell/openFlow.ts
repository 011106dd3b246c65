import { checkOpenView } from '../core/sheets/config'
import { resolvePath, type Extras, type Page } from '../pages/pages'
import { alert, during, toast } from '../platform/dialogs'
import { formExtras, sheetExtras } from '../workflow/processes'

/** A flow or a request, as the server lists it. */
export interface FlowRow {
  flow_versionid: string | number
  /** The page that handles a request. */
  mobile_direct_view_name?: string
  /** The page that starts one. */
  mobile_start_viewname?: string
  buzpkid?: string | number
  instanceid?: string | number
  bookmark?: string
  /** The bookmark of a request that is not waiting for the user. */
  clearbookmark?: string
  todolistid?: string | number
  flowid?: string | number
  flow_attach_savetype?: string | number
}

type PageColumn = 'mobile_direct_view_name' | 'mobile_start_viewname'

/** The page resolved for a row. */
interface Target {
  /** The page that the row itself names. */
  own: string
  /** The page to open: the row's own, or its replacement from the sheet configuration. */
  name: string
  path: string
  isSheet: boolean
  opener: Page
}

/** How a flow is opened from one place in the app. */
interface Occasion {
  /** The columns that may name the page, in order of preference. */
  names: readonly PageColumn[]
  /** Whether the request is opened to be handled, which may use a page of its own. */
  toDo: boolean
  /**
   * Whether a page set's own to-do list shows the request. Its forms are then those of the second back end, and
   * a replacement page is looked up only if the row names a form, rather than a sheet or nothing.
   */
  inPageSetList?: boolean
  id(target: Target): string
  extras(row: FlowRow, target: Target, id: string): Extras
  /** What a row without a page shows: a short or long toast, or an alert to use a PC. */
  whenMissing: 'short' | 'long' | 'usePcAlert'
}

/** Opened from a page set's own to-do lists. */
const fromPageSetList = (name: PageColumn, bookmark: 'bookmark' | 'clearbookmark') =>
  ({
    names: [name],
    toDo: bookmark === 'bookmark',
    inPageSetList: true,
    id: ({ name }) => name,
    extras: (row, { isSheet }, id) =>
      isSheet ? { ...sheetExtras(row, row[bookmark]), openfrom: id } : formExtras(row, row[bookmark]),
    whenMissing: 'usePcAlert',
  }) satisfies Occasion

/** The extras for starting a flow from a home page. */
const startExtras = ({ flow_versionid, flow_attach_savetype }: FlowRow, { isSheet }: Target, id: string) => ({
  ...(isSheet ? { fvi: flow_versionid, openfrom: id } : { flow_versionid }),
  flow_attach_savetype: Number(flow_attach_savetype),
})

const byOwnName = ({ own, path }: Target) => own || path

/** What differs between the places from which a flow is opened. */
const occasions = {
  handle: {
    names: ['mobile_direct_view_name', 'mobile_start_viewname'],
    toDo: true,
    id: byOwnName,
    extras(row, _, id) {
      // A draft is not waiting for anybody, so it has only `clearbookmark`.
      const bookmark = row.bookmark || row.clearbookmark
      return { ...sheetExtras(row, bookmark), ...formExtras(row, bookmark), openfrom: id }
    },
    whenMissing: 'long',
  },
  view: {
    names: ['mobile_start_viewname', 'mobile_direct_view_name'],
    toDo: false,
    id: byOwnName,
    extras: ({ instanceid, flow_versionid }) => ({
      ins: instanceid,
      flow_instanceid: instanceid,
      fvi: flow_versionid,
      flow_versionid,
    }),
    whenMissing: 'short',
  },
  quickStart: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ path }) => path,
    extras: (row, target, id) => ({ ...startExtras(row, target, id), formUrl: target.opener.path }),
    whenMissing: 'long',
  },
  homeStart: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ name }) => name,
    extras: startExtras,
    whenMissing: 'short',
  },
  startMenu: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ name }) => name,
    extras: (row, { isSheet }, id) => {
      const version = String(row.flow_versionid)
      return {
        ...(isSheet ? { fvi: version, openfrom: id } : { flow_versionid: version }),
        flow_attach_savetype: String(row.flow_attach_savetype ?? ''),
      }
    },
    whenMissing: 'short',
  },
  listedToDo: fromPageSetList('mobile_direct_view_name', 'bookmark'),
  listedOwn: fromPageSetList('mobile_start_viewname', 'clearbookmark'),
  listedDone: fromPageSetList('mobile_direct_view_name', 'clearbookmark'),
} satisfies Record<string, Occasion>

/** Opens a flow's page: a form, or a grid sheet in `jqviews/`. */
export async function openFlow(
  opener: Page,
  row: FlowRow,
  occasion: keyof typeof occasions,
): Promise<Page | undefined> {
  const { names, toDo, inPageSetList, id, extras, whenMissing }: Occasion = occasions[occasion]
  const own = names.map((name) => row[name]?.trim()).find(Boolean) ?? ''
  // The second workflow back end has neither sheets nor replacement pages.
  const isSecondBackend = opener.set === 'views_wf2'
  const skipsRedirect = isSecondBackend || (inPageSetList && (!own || own.includes('kaw_')))
  const redirect = skipsRedirect ? undefined : await during('', () => checkOpenView(row.flow_versionid, toDo))
  const name = redirect?.isnew ? redirect.nurl : own
  if (!name) {
    if (whenMissing === 'usePcAlert') await alert('此流程无法在手机上审批，请到PC端处理！')
    else toast('此功能正在开发中，敬请期待！', whenMissing)
    return undefined
  }
  const isSheet = !isSecondBackend && name.includes('kaw_')
  const formFolder = isSecondBackend || inPageSetList ? 'views_wf2/' : 'views/'
  const path = resolvePath(name, isSheet ? 'jqviews/' : formFolder)
  const target = { own, name, path, isSheet, opener }
  const pageId = id(target)
  return opener.open(`/${path}`, extras(row, target, pageId), { id: pageId })
}
