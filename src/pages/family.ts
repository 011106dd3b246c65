import type { PageView } from './pages'

/** What a module file exports: its pages, by the page sets that have them. */
export interface PageFamily {
  sets: readonly string[]
  pages: readonly string[]
  view(set: string, page: string): PageView
}

/** What a picker's file exports: the folders that have the page of its name. */
export interface PickerFamily {
  folders: readonly string[]
  sets: readonly string[]
  view(set: string, folder: string): PageView
}
