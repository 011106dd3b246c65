// Every page but the login comes through here, and needs the kit's icons.
import 'virtual:icon-font.css'
import { reloadAfter } from './core/sheets/reloads'
import { afterBack } from './pages/back'
import type { PageFamily } from './pages/family'
import type { PageView } from './pages/pages'
import { shellPages } from './shell/pages'

// Set here rather than at start-up, because the login page has no use for it.
afterBack(reloadAfter)

const files = import.meta.glob<{ default: PageFamily }>([
  './{forms,pickers,reports}/*/*.ts',
  './sheets/*.ts',
  './workflow/pages/*.ts',
  '!./*/{engine,parts}/*',
  '!**/*.test.ts',
])

/** Modules that share a folder are named <folder>.<page name prefix>.ts. */
const modules = Object.entries(files).map(([file, load]) => {
  const [name = '', prefix = ''] = file.slice(file.lastIndexOf('/') + 1, -'.ts'.length).split('.')
  const pages = async () =>
    Object.entries((await load()).default).map(([path, view]) => [path.replace('*', name), view] as const)
  return { name, prefix, pages }
})

/** Loads the view for a path; undefined if no module registers it. Only modules whose name matches are loaded. */
export async function viewOf(path: string): Promise<PageView | undefined> {
  const loadShellPage = shellPages[path]
  if (loadShellPage) return { component: (await loadShellPage()).default }
  const [page = '', folder] = path.split('/').reverse()
  const folderModules = modules.filter(({ name, prefix }) => name === folder && page.startsWith(prefix))
  const candidates = [
    ...modules.filter(({ name }) => name === page),
    ...folderModules.sort((a, b) => b.prefix.length - a.prefix.length),
  ]
  for (const { pages } of candidates) {
    const view = new Map(await pages()).get(path)
    if (view) return view
  }
}

/** The paths of all registered pages. */
export async function allPaths(): Promise<string[]> {
  const pages = await Promise.all(modules.map((module) => module.pages()))
  return [...Object.keys(shellPages), ...pages.flat().map(([path]) => path)]
}
