import type { Row } from '../../core/api/answers'
import type { Rows } from '../../rows/rowList'
import type { Form } from './form'

/** A list that has not come is read first, and never counts as empty. */
const judged = <T>(items: T | undefined, what: string, objects: (items: T) => string | false) =>
  items ? objects(items) : `${what}没有加载成功，请稍后重试`

/** Objects to a record without attachments, and leads to them. */
export const hasFiles =
  (message: string) =>
  async ({ files, showList }: Pick<Form, 'files' | 'showList'>) => {
    const objection = judged(await files?.ensureLoaded(), '附件', (items) => !items.length && message)
    if (objection) showList('files')
    return objection
  }

/** Objects with what a rule says about the rows of a list, as they are known or as they are loaded now, and leads to them. */
export const rowsAre =
  <Name extends string>(
    name: Name,
    objects: (rows: readonly Row[]) => string | false,
    as: 'ensureLoaded' | 'load' = 'ensureLoaded',
  ) =>
  async ({ lists, showList }: Pick<Form<Row, Record<NoInfer<Name>, Rows>>, 'lists' | 'showList'>) => {
    const objection = judged(await lists[name][as](), '明细', objects)
    if (objection) showList(name)
    return objection
  }

export const hasRows = <Name extends string>(name: Name, message: string) =>
  rowsAre(name, (rows) => !rows.length && message)

/** What most requests must say about their filing. */
export const headerChecks = [
  ['flow_archno', '请选择档案室!'],
  ['flow_title', '请填写请示标题!'],
] as const

/** The same in the first generation. */
export const legacyHeaderChecks = [
  ['in_arch_code', '档案室不能为空！'],
  ['in_sp_caption', '请示标题不能为空！'],
] as const

/** Some of its forms ask in the words of the second. */
export const legacyHeaderChecksAlt = [
  ['in_arch_code', '请选择档案室!'],
  ['in_sp_caption', '请填写请示标题!'],
] as const
