// Every page but the login comes through here, and needs the icons.
import 'virtual:icon-font.css'
import type { PageFamily } from './pages/family'
import type { PageView } from './pages/pages'
import { shellPages } from './shell/pages'

const files = import.meta.glob<{ default: PageFamily }>([
  './{forms,pickers,reports}/*/*.ts',
  './sheets/*.ts',
  './workflow/pages/*.ts',
  '!./*/{engine,parts}/*',
  '!**/*.test.ts',
])

/** Modules that share a folder are named <folder>.<page name prefix>.ts. */
const modules = Object.entries(files).map(([file, load]) => {
  const [name = '', stem = ''] = file.slice(file.lastIndexOf('/') + 1, -'.ts'.length).split('.')
  const pages = async () =>
    Object.entries((await load()).default).map(([path, view]) => [path.replace('*', name), view] as const)
  return { name, stem, pages }
})

/** Loads the view for a path; undefined if no module registers it. Only modules whose name matches are loaded. */
export async function viewOf(path: string): Promise<PageView | undefined> {
  const ofShell = shellPages[path]
  if (ofShell) return { component: (await ofShell()).default }
  const [page = '', folder] = path.split('/').reverse()
  const ofFolder = modules.filter(({ name, stem }) => name === folder && page.startsWith(stem))
  const likeliestFirst = [
    ...modules.filter(({ name }) => name === page),
    ...ofFolder.sort((a, b) => b.stem.length - a.stem.length),
  ]
  for (const { pages } of likeliestFirst) {
    const view = new Map(await pages()).get(path)
    if (view) return view
  }
}

/** The paths of all registered pages. */
export async function allPaths(): Promise<string[]> {
  const pages = await Promise.all(modules.map((module) => module.pages()))
  return [...Object.keys(shellPages), ...pages.flat().map(([path]) => path)]
}
