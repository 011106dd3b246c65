import { expect, test } from 'vitest'
import { watch } from 'vue'
import { createBackend } from '../backend'
import { commonOpeners, newcommonOpeners } from '../src/core/navigation/pickerOpeners'
import { Page, resolvePath, stack } from '../src/pages/pages'
import { allPaths, viewOf } from '../src/registry'
import type { ReportDefinition } from '../src/reports/engine/definition'
import { tabs } from '../src/shell/frame/tabs'
import { openFlow } from '../src/shell/openFlow'
import { legacyPages } from '../src/shell/todo/legacyPages'
import { visibleElements } from './userActions'
import { phone } from './harness'
import { settled, until } from './waiting'

const sets = ['views', 'views_wf2'] as const
const registered = new Set(await allPaths())
const unregistered = (paths: string[]) => [...new Set(paths)].filter((path) => !registered.has(path))
const inBothSets = (pages: string[]) => sets.flatMap((set) => pages.map((page) => `${set}/${page}`))

/** Entries of the legacy menus for which the app has no page. */
const deadEnds: Record<string, string[]> = {
  allApp: [
    ...'khbfjl bfxfss dxfasq kaqy dxsb jxshzqy fxshzqy fxhdqy ccsq hrht hrleave feeyj feepay mbpg jzg'
      .split(' ')
      .map((folder) => `${folder}/Apply`),
    'jhzj/jhzjApply',
    'bfkqss/Apply',
  ],
  report: ['report/yxssum'],
}

/** Entries that open a panel or another site, or ask for a permission first. */
const notLinks = '.van-cell:not([data-url])'

/** Taps every entry and notice of the open page, tab by tab, and returns the paths that they open. */
async function tapAll(): Promise<string[]> {
  const paths: string[] = []
  // Closed before it is rendered: the sweep tests the pages themselves.
  const stop = watch(
    () => stack[1],
    (page) => page && paths.push(page.path) && page.close(),
    { flush: 'sync' },
  )
  const tapped = new Set<HTMLElement>()
  for (const tab of [undefined, ...visibleElements('[role=tab]').slice(1)]) {
    tab?.click()
    await settled()
    for (const entry of visibleElements('.tiles button, .menu .van-cell, .notice')) {
      if (tapped.has(entry) || entry.matches(notLinks)) continue
      tapped.add(entry)
      const count = paths.length
      await until(
        () => (entry.click(), paths.length > count),
        () => `${entry.innerText} opens nothing`,
      )
    }
  }
  stop()
  return paths
}

const menus = [
  ...inBothSets(['NewallApp', 'allApp', 'qelreport', 'Newreport', 'report']),
  ...inBothSets(['qelmyinfo', 'myinfo', 'qelmainsubpage', 'mainsubpage']),
  'jqviews/qel_myinfo',
  'jqviews/qel_mainsubpage',
]

test.each(menus)('every entry of %s leads to a page', async (menu) => {
  // A manager also sees the reports on their department.
  const it = await phone({ account: menu.endsWith('report') ? 'A002' : 'A001' })
  const { set } = it.open(menu)
  await settled()
  const paths = await tapAll()
  expect(paths).not.toEqual([])
  const expected = deadEnds[menu.slice(set.length + 1)] ?? []
  expect(unregistered(paths)).toEqual(expected.map((page) => `${set}/${page}`))
})

test('every tab of the main frame is a page', () => {
  const paths = sets.flatMap((set) => tabs.map(({ pages }) => resolvePath(pages[set], `${set}/main`)))
  expect(unregistered(paths)).toEqual([])
})

test.each(sets)('every to-do of %s leads to a page, at each step of its flow', async (set) => {
  const { backend } = await phone()
  const list = new Page(`${set}/Newtoberead`, {}, 'toberead')
  const paths: string[] = []
  for (const version of backend.versions) {
    // Sheets run on the back end of `views`.
    if (version.onlyIn && version.onlyIn.replace('jq', '') !== set) continue
    const steps = version.stages.flat().filter(({ isEnd }) => !isEnd)
    const names = [
      ...(version.startsElsewhere ? [] : [version.mobile_start_viewname]),
      ...(version.stages.length ? [] : [version.mobile_direct_view_name]),
      ...steps.map(({ page }) => (page ? `${version.folder}/${page}` : version.mobile_direct_view_name)),
    ]
    for (const name of new Set(names)) {
      const page = await openFlow(
        list,
        { flow_versionid: version.id, mobile_direct_view_name: name },
        'handle',
      )
      paths.push(page?.path ?? version.name)
      page?.close()
    }
  }
  expect(unregistered(paths)).toEqual([])
})

test('every legacy to-do leads to a page', () => {
  const types = createBackend().legacy.versions.map(({ type }) => type)
  expect(types.filter((type) => !legacyPages[type])).toEqual([])
  expect(unregistered(inBothSets(Object.values(legacyPages).flat()))).toEqual([])
})

test('every link of a report leads to a page', async () => {
  const paths: string[] = []
  for (const path of registered) {
    const { props } = (await viewOf(path))!
    if (!props?.source || !props.definition) continue
    const { rowLink, rowButtons, addLink, criteria } = props.definition as ReportDefinition
    const buttons = Object.values(rowButtons?.({}, {}) ?? {})
    const targets = [
      rowLink?.({}, {})[0],
      addLink?.[0],
      ...buttons.map((button) => ('link' in button ? button.link[0] : undefined)),
      criteria && `../${path.includes('/report/') ? 'select' : 'qelselect'}/${criteria.page}`,
    ]
    paths.push(...targets.flatMap((target) => (target ? resolvePath(target, path) : [])))
  }
  expect(paths).not.toEqual([])
  expect(unregistered(paths)).toEqual([])
})

test('every picker that a form can open is a page', () => {
  const pages = [...Object.values(newcommonOpeners), ...Object.values(commonOpeners)].map(([page]) => page)
  // Only forms of `views` use these.
  const onlyViews = ['xs_hd_cljwlcp', 'mCtr021', 'curPeriodInfo1', 'mbjhSelect']
  expect(unregistered(inBothSets(pages))).toEqual(onlyViews.map((name) => `views_wf2/qelselect/${name}`))
})
