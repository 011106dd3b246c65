import type { PageView } from './pages'

/**
 * What a module file exports: its pages by their paths, in which a star stands for the file's name.
 * A form's file is called after its folder, that of a picker, a report or a sheet after its page.
 */
export type PageFamily = Record<string, PageView>

export const bothSets = ['views', 'views_wf2'] as const

/** The same pages in several page sets; their paths begin after the set. */
export const inSets = <Set extends string = (typeof bothSets)[number]>(
  pages: (set: Set) => PageFamily,
  sets = bothSets as readonly string[] as readonly Set[],
): PageFamily =>
  Object.fromEntries(
    sets.flatMap((set) => Object.entries(pages(set)).map(([path, view]) => [`${set}/${path}`, view])),
  )

/** A page that has its file's name, in each of some folders. */
export const inFolders = <T>(folders: Record<string, T>, view: (of: T) => PageView): PageFamily =>
  Object.fromEntries(Object.entries(folders).map(([folder, of]) => [`${folder}/*`, view(of)]))

/** The pages of the folder that has its file's name. */
export const ofFolder = (pages: Record<string, PageView>): PageFamily =>
  Object.fromEntries(Object.entries(pages).map(([page, view]) => [`*/${page}`, view]))
