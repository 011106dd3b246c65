import type { Subject } from '../subject'
import { completeFirstFile, khzl } from './customers/files'

/** The files of customers who are persons. */
export default {
  firstServices: khzl,
  demo: ({ tables }) => completeFirstFile(tables),
} satisfies Subject
