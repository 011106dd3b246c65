/** The title last proposed for each request. */
const proposed = new WeakMap<object, string>()

/** Names a request after a choice. The same choice again keeps a title that the user has typed since. */
export function proposeTitle(record: { flow_title?: unknown }, title: string) {
  if (record.flow_title && proposed.get(record) === title) return
  proposed.set(record, title)
  record.flow_title = title
}
