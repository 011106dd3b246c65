import { checkOpenView } from '../core/sheetconfig'
import { resolvePath, type Extras, type Page } from '../pages/pages'
import { during, toast } from '../platform/dialogs'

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
  id(target: Target): string
  extras(row: FlowRow, target: Target, id: string): Extras
  missing: 'short' | 'long'
}

const byOwnName = ({ own, path }: Target) => own || path
const place = ({ instanceid, flow_versionid }: FlowRow) => ({
  ins: instanceid,
  flow_instanceid: instanceid,
  fvi: flow_versionid,
  flow_versionid,
})

/** What differs between the places from which flows are opened. Sheets read the short names of extras, forms the long ones. */
const occasions = {
  handle: {
    names: ['mobile_direct_view_name', 'mobile_start_viewname'],
    toDo: true,
    id: byOwnName,
    extras: (row, _, id) => ({
      ...place(row),
      pi: row.buzpkid,
      buzPKID: row.buzpkid,
      bk: row.bookmark,
      flow_bookmark: row.bookmark,
      tid: row.todolistid,
      flow_todolistid: row.todolistid,
      fid: row.flowid,
      flow_id: row.flowid,
      openfrom: id,
    }),
    missing: 'long',
  },
  view: {
    names: ['mobile_start_viewname', 'mobile_direct_view_name'],
    toDo: false,
    id: byOwnName,
    extras: place,
    missing: 'short',
  },
  quickStart: {
    names: ['mobile_start_viewname'],
    toDo: false,
    id: ({ path }) => path,
    extras: (row, { isSheet, opener }, id) => ({
      ...(isSheet ? { fvi: row.flow_versionid, openfrom: id } : { flow_versionid: row.flow_versionid }),
      flow_attach_savetype: Number(row.flow_attach_savetype),
      formUrl: opener.path,
    }),
    missing: 'long',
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
} satisfies Record<string, Occasion>

/** Opens the page of a flow: a form, or a grid sheet, which lies in a folder of its own. */
export async function openFlow(opener: Page, row: FlowRow, occasion: keyof typeof occasions) {
  const { names, toDo, id, extras, missing }: Occasion = occasions[occasion]
  const own = names.map((name) => row[name]).find(Boolean) ?? ''
  // The second workflow back end knows neither sheets nor moved pages.
  const plain = opener.set === 'views_wf2'
  const moved = plain ? undefined : await during('', () => checkOpenView(row.flow_versionid, toDo))
  const name = moved?.isnew ? moved.nurl : own
  if (!name) return toast('此功能正在开发中，敬请期待！', missing)
  const isSheet = !plain && name.includes('kaw_')
  const path = resolvePath(name, plain ? 'views_wf2/' : isSheet ? 'jqviews/' : 'views/')
  const target = { own, name, path, isSheet, opener }
  const window = id(target)
  opener.open(`/${path}`, extras(row, target, window), { id: window })
}
