import { checkOpenView } from '../core/sheets/config'
import { resolvePath, type Extras, type Page } from '../pages/pages'
import { alert, during, toast } from '../platform/dialogs'

/** A flow or a request, as the server's lists give it. */
export interface FlowRow {
  flow_versionid: string | number
  /** The page that deals with a request. */
  mobile_direct_view_name?: string
  /** The page that starts one. */
  mobile_start_viewname?: string
  buzpkid?: string | number
  instanceid?: string | number
  bookmark?: string
  /** The bookmark of a request that doesn't wait for the user. */
  clearbookmark?: string
  todolistid?: string | number
  flowid?: string | number
  flow_attach_savetype?: string | number
}

type Name = 'mobile_direct_view_name' | 'mobile_start_viewname'

/** The page found for a row. */
interface Target {
  /** The page that the row itself names. */
  own: string
  /** The page to open: the row's, or the one that the sheet configuration puts in its place. */
  name: string
  path: string
  isSheet: boolean
  opener: Page
}

interface Occasion {
  names: readonly Name[]
  /** Whether the request is to be dealt with, which may have a page of its own. */
  toDo: boolean
  /** Whether only a row that names a form may have moved. */
  ownFirst?: boolean
  id(target: Target): string
  extras(row: FlowRow, target: Target, id: string): Extras
  /** How a row without a page is answered: with a toast, or with the way to a desk. */
  missing: 'short' | 'long' | 'atDesk'
}

/** What sheets, and what forms are told of a request. */
const forSheet = (row: FlowRow, bookmark?: string) => ({
  pi: row.buzpkid,
  ins: row.instanceid,
  fvi: row.flow_versionid,
  bk: bookmark,
  tid: row.todolistid,
  fid: row.flowid,
})
const forForm = (row: FlowRow, bookmark?: string) => ({
  buzPKID: row.buzpkid,
  flow_instanceid: row.instanceid,
  flow_versionid: row.flow_versionid,
  flow_bookmark: bookmark,
  flow_todolistid: row.todolistid,
  flow_id: row.flowid,
})

/** From a page set's own list. */
const listed = (name: Name, bookmark: 'bookmark' | 'clearbookmark') =>
  ({
    names: [name],
    toDo: bookmark === 'bookmark',
    ownFirst: true,
    id: ({ name }) => name,
    extras: (row, { isSheet }, id) =>
      isSheet ? { ...forSheet(row, row[bookmark]), openfrom: id } : forForm(row, row[bookmark]),
    missing: 'atDesk',
  }) satisfies Occasion

/** From a home page. */
const forStart = ({ flow_versionid, flow_attach_savetype }: FlowRow, { isSheet }: Target, id: string) => ({
  ...(isSheet ? { fvi: flow_versionid, openfrom: id } : { flow_versionid }),
  flow_attach_savetype: Number(flow_attach_savetype),
})

const byOwnName = ({ own, path }: Target) => own || path

/** What differs between the places from which flows are opened. Sheets read the short names of extras, forms the long ones. */
const occasions = {
  handle: {
    names: ['mobile_direct_view_name', 'mobile_start_viewname'],
    toDo: true,
    id: byOwnName,
    extras(row, _, id) {
      // A draft waits for nobody, and so has only the other bookmark.
      const bookmark = row.bookmark || row.clearbookmark
      return { ...forSheet(row, bookmark), ...forForm(row, bookmark), openfrom: id }
    },
    missing: 'long',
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
    missing: 'short',
  },
  quickStart: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ path }) => path,
    extras: (row, target, id) => ({ ...forStart(row, target, id), formUrl: target.opener.path }),
    missing: 'long',
  },
  homeStart: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ name }) => name,
    extras: forStart,
    missing: 'short',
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
    missing: 'short',
  },
  listedToDo: listed('mobile_direct_view_name', 'bookmark'),
  listedOwn: listed('mobile_start_viewname', 'clearbookmark'),
  listedDone: listed('mobile_direct_view_name', 'clearbookmark'),
} satisfies Record<string, Occasion>

/** Opens the page of a flow: a form, or a grid sheet, which lies in a folder of its own. */
export async function openFlow(
  opener: Page,
  row: FlowRow,
  occasion: keyof typeof occasions,
): Promise<Page | undefined> {
  const { names, toDo, ownFirst, id, extras, missing }: Occasion = occasions[occasion]
  const own = names.map((name) => row[name]?.trim()).find(Boolean) ?? ''
  // The second workflow back end knows neither sheets nor moved pages.
  const plain = opener.set === 'views_wf2'
  const stays = plain || (ownFirst && (!own || own.includes('kaw_')))
  const moved = stays ? undefined : await during('', () => checkOpenView(row.flow_versionid, toDo))
  const name = moved?.isnew ? moved.nurl : own
  if (!name) {
    if (missing === 'atDesk') await alert('此流程无法在手机上审批，请到PC端处理！')
    else toast('此功能正在开发中，敬请期待！', missing)
    return undefined
  }
  const isSheet = !plain && name.includes('kaw_')
  const path = resolvePath(name, plain ? 'views_wf2/' : isSheet ? 'jqviews/' : 'views/')
  const target = { own, name, path, isSheet, opener }
  const window = id(target)
  return opener.open(`/${path}`, extras(row, target, window), { id: window })
}
