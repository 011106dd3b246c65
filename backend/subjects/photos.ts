import type { Subject } from '../subject'

/** The uploads as a table, in which reports look for the photos of all their rows at once. */
export default {
  views: { file_info: ({ files }) => files.list() },
  fieldTypes: { file_info: ['text'] },
} satisfies Subject
