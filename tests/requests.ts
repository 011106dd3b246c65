import type { Backend } from '../backend'
import type { SetName } from '../backend/server/pageSets'
import { waiting, type Instance } from '../backend/server/workflow/instance'
import { todoRow } from '../backend/server/workflow/views'
import type { Extras } from '../src/pages/pages'
import { legacyPages } from '../src/shell/todo/legacyPages'

/** The flow whose requests a page starts or approves, in either generation; undefined for other pages. */
export function flowOf({ versions, flows, legacy }: Backend, path: string) {
  const [set, ...rest] = path.split('/')
  const page = rest.join('/')
  const named = versions.find(({ mobile_start_viewname, mobile_direct_view_name }) =>
    [mobile_start_viewname, mobile_direct_view_name].some((name) => name === page || name === path),
  )
  // A flow serves both page sets, and so can't name a page for approvers that only one of them has.
  const isApprovers = ({ folder, stages }: (typeof versions)[number]) =>
    ['Examine', ...stages.flat().map((step) => step.page)].some((name) => page === `${folder}/${name}`)
  const version = named ?? versions.find(isApprovers)
  if (version) {
    const approves = named ? version.mobile_direct_view_name : page
    const starts = path.endsWith(version.mobile_start_viewname)
    return { version, flows: flows[set as SetName] ?? flows.views, approves, starts, isLegacy: false }
  }
  const old =
    legacy.versions.find(({ type }) => legacyPages[type]?.includes(page)) ??
    // No list opens some forms; they go by the name of their controller.
    legacy.versions.find(({ type, folder }) => !legacyPages[type] && folder === rest[0])
  const approves = legacyPages[old?.type ?? '']?.[1] ?? page.replace('Apply', 'Examine')
  const starts = page !== approves || page === legacyPages[old?.type ?? '']?.[0]
  return old && { version: old, flows: legacy.flows, approves, starts, isLegacy: true }
}

/** The extras with which the current handler's to-do list opens a request. */
export function toDoExtras({ legacy }: Backend, instance: Instance): Extras {
  if (legacy.flows.instances.includes(instance)) {
    return { appid: instance.instanceid, appO_Id: instance.buzpkid, viewflag: true }
  }
  const item = todoRow(instance, waiting(instance)[0]!)
  return {
    buzPKID: item.buzpkid,
    flow_instanceid: item.instanceid,
    flow_versionid: item.flow_versionid,
    flow_bookmark: item.bookmark,
    flow_todolistid: item.todolistid,
    flow_id: item.flowid,
  }
}
