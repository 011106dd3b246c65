import { h } from 'vue'
import type { Control, Fields } from '../../fields'
import { rowList, type KeyedList, type RowList, type Rows } from '../../rows/rowlist'
import { withControls } from './binding'
import FieldTools from './FieldTools.vue'
import type { FieldTool } from './fieldtools'
import GridButtons from './GridButtons.vue'
import { gridRows } from './gridrows'
import { allowedButtons, loadRights, type Rights } from './rights'

/** A button above the rows. */
export interface GridButton {
  text: string
  /** Whether it changes rows, and so goes when the sheet is closed. */
  writes?: boolean
  run(list: Rows): Promise<unknown>
}

type Usual<F extends Fields> = Pick<RowList<F>, 'title' | 'table' | 'fields' | 'sums' | 'closedMessage'>

interface Grid<F extends Fields> extends Usual<F> {
  /** The column with the key of the sheet. */
  parent: string
  buttons?: readonly GridButton[]
  /** What stands beside a field of the editor, and changes it on the server at once. */
  tools?: Partial<Record<keyof F, readonly FieldTool[]>>
  /** Without these, whoever may edit the sheet has every button. */
  rights?: Rights
}

const refresh: GridButton = { text: '刷新', run: (list) => list.load() }
const deeds = { add: '新增', update: '修改', remove: '删除' }

/** The detail grid of a sheet. */
export function grid<F extends Fields>({
  parent,
  buttons = [],
  tools,
  rights,
  ...usual
}: Grid<F>): KeyedList {
  const { table } = usual
  const fields = withControls(usual.fields, (name) => `DTE_Field_${name}`)
  for (const [name, field] of Object.entries(fields)) {
    const [own, { draw }] = [tools?.[name], field]
    if (own) field.draw = (control: Control) => [draw?.(control), h(FieldTools, { table, name, tools: own })]
  }

  return rowList({
    closedMessage: '您没有修改此数据的权限',
    ...(usual as Usual<Fields>),
    fields,
    checksChanges: true,
    asks: '您确定删除这一行吗?',
    words: { edit: deeds.update },
    above: (props: { list: Rows; open: boolean }) =>
      h(GridButtons, { ...props, buttons: [refresh, ...buttons], rights }),
    store(owner, list) {
      const rows = gridRows(owner, list, parent)
      return {
        ...rows,
        list() {
          if (rights) void loadRights(owner.page)
          return rows.list()
        },
        rereads: true,
        allows: (deed) => allowedButtons(owner.page, rights, [deeds[deed]]).length > 0,
      }
    },
  })
}
