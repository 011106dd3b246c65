import type { PageFamily, PickerFamily } from './pages/family'
import type { PageView } from './pages/pages'
import { shellPages } from './shell/pages'

/** Module files by the folder of their pages: forms/<group>/<folder>.ts, or <folder>.<part>.ts where several share one. */
const families = import.meta.glob<{ default: PageFamily }>([
  './forms/*/*.ts',
  './workflow/pages/*.ts',
  '!./forms/engine/*',
  '!**/*.test.ts',
])

/** Pickers by the name of their page, which several folders may have. */
const pickers = import.meta.glob<{ default: PickerFamily }>(['./pickers/*.ts', '!**/*.test.ts'])

const folderOf = (file: string) => file.split('/').at(-1)?.split('.')[0]

/** What the page at a path shows; nothing for a path that no module registers. */
export async function viewOf(path: string): Promise<PageView | undefined> {
  const ofShell = shellPages[path]
  if (ofShell) return { component: (await ofShell()).default }
  const [set = '', folder = '', page] = path.split('/')
  if (!page) return undefined
  for (const [file, load] of Object.entries(families)) {
    if (folderOf(file) !== folder) continue
    const { default: family } = await load()
    if (family.sets.includes(set) && family.pages.includes(page)) return family.view(set, page)
  }
  const picker = (await pickers[`./pickers/${page}.ts`]?.())?.default
  if (picker?.sets.includes(set) && picker.folders.includes(folder)) return picker.view(set, folder)
}

/** The paths of all registered pages. */
export async function allPaths(): Promise<string[]> {
  const loaded = await Promise.all(
    Object.entries(families).map(async ([file, load]) => ({
      folder: folderOf(file),
      family: (await load()).default,
    })),
  )
  const picked = await Promise.all(
    Object.entries(pickers).map(async ([file, load]) => ({
      page: folderOf(file),
      picker: (await load()).default,
    })),
  )
  return [
    ...Object.keys(shellPages),
    ...loaded.flatMap(({ folder, family }) =>
      family.sets.flatMap((set) => family.pages.map((page) => `${set}/${folder}/${page}`)),
    ),
    ...picked.flatMap(({ page, picker }) =>
      picker.sets.flatMap((set) => picker.folders.map((folder) => `${set}/${folder}/${page}`)),
    ),
  ]
}
