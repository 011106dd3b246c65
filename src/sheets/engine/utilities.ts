/** Small helpers for the hooks and components of a sheet. */

const unescaped = (text: string) =>
  text.replace(/%(?:u([\da-f]{4})|([\da-f]{2}))/gi, (_, wide, narrow) =>
    String.fromCharCode(Number.parseInt(wide ?? narrow, 16)),
  )

/** A query parameter; undefined if absent or malformed. Links encode `userName` three times. */
export function GetUrlParam(name: string, address = location.href): string | undefined {
  try {
    const pairs = decodeURI(/\?([^#]*)/.exec(address)?.[1] ?? '').split('&')
    const value = pairs.find((pair) => pair.startsWith(`${name}=`))?.slice(name.length + 1)
    return value && (name === 'userName' ? decodeURI(decodeURI(value)) : unescaped(value))
  } catch {
    return undefined
  }
}

export const isFunction = (value: unknown) => typeof value === 'function'

export const listContains = (list: readonly unknown[], value: unknown) => list.includes(value)

/** The node that follows, skipping text nodes. */
export const getNextNode = ({ nextSibling }: Node) =>
  nextSibling instanceof Text ? nextSibling.nextElementSibling : nextSibling

export const insertAfter = (node: Node, target: ChildNode) => target.after(node)
