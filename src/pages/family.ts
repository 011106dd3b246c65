import type { PageView } from './pages'

/**
 * A module's default export: its pages by path, where `*` stands for the file's name. A form's file is named
 * after its folder; a picker's, report's or sheet's after its page.
 */
export type PageFamily = Record<string, PageView>

export const bothSets = ['views', 'views_wf2'] as const

/** Registers the same pages in several page sets; their paths are relative to the set. */
export const inSets = <Set extends string = (typeof bothSets)[number]>(
  pages: (set: Set) => PageFamily,
  sets = bothSets as readonly string[] as readonly Set[],
): PageFamily =>
  Object.fromEntries(
    sets.flatMap((set) => Object.entries(pages(set)).map(([path, view]) => [`${set}/${path}`, view])),
  )

/** Registers a page named after its file in each of the given folders. */
export const inFolders = <T>(folders: Record<string, T>, view: (value: T) => PageView): PageFamily =>
  Object.fromEntries(Object.entries(folders).map(([folder, value]) => [`${folder}/*`, view(value)]))

/** Registers pages in the folder named after their file. */
export const ofFolder = (pages: Record<string, PageView>): PageFamily =>
  Object.fromEntries(Object.entries(pages).map(([page, view]) => [`*/${page}`, view]))
