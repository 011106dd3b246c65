import { h } from 'vue'
import { deferErrors } from '../../core/api/networkErrors'
import type { Control, Fields } from '../../fields'
import { confirm, during } from '../../platform/dialogs'
import { rowList, type KeyedList, type RowList, type Rows } from '../../rows/rowList'
import { withControls } from './binding'
import FieldTools from './FieldTools.vue'
import type { FieldTool } from './fieldTools'
import GridButtons from './GridButtons.vue'
import { gridRows } from './gridRows'
import { loadRights, type Rights } from './rights'
import RowSelector from './RowSelector.vue'
import { selectionOf } from './selection'

/** A button above the rows. */
export interface GridButton {
  text: string
  /** Whether it changes rows, and so is hidden when the sheet is read-only. */
  mutates?: boolean
  /** Whether to show it with that many rows selected; by default always. */
  visible?(selected: number): boolean
  run(list: Rows): unknown
}

type ListOptions<F extends Fields> = Pick<RowList<F>, 'title' | 'table' | 'fields' | 'lockedMessage'>

interface Grid<F extends Fields> extends ListOptions<F> {
  /** The foreign key column that references the sheet. */
  parent: string
  buttons?: readonly GridButton[]
  /** Buttons beside editor fields that change them on the server at once. */
  tools?: Partial<Record<keyof F, readonly FieldTool[]>>
  /** Without these, whoever may edit the sheet has every button. */
  rights?: Rights
}

const refresh: GridButton = { text: '刷新', run: (list) => list.load() }
const create: GridButton = { text: '新增', mutates: true, run: (list) => list.addNew() }
const editSelected: GridButton = {
  text: '修改',
  mutates: true,
  visible: (selected) => selected === 1,
  run: (list) => list.edit(selectionOf(list).rows()[0]),
}

const removeSelected = (parent: string): GridButton => ({
  text: '删除',
  mutates: true,
  visible: (selected) => selected > 0,
  async run(list) {
    const selected = selectionOf(list).rows
    const rows = selected()
    if (!(await confirm(`您确定删除这 ${rows.length} 行吗?`))) return
    const remove = async () => {
      if ((await list.owner.isStillOpen?.(list.definition)) === false) return
      const isDone = await gridRows(list.owner, list.definition, parent).remove(...rows)
      const gone = selected()
      if (isDone) list.change((items) => items.filter((row) => !gone.includes(row)))
      // Also after a failure, since some or all of them may be gone.
      const isLoaded = await list.load()
      return isDone || (isLoaded && !selected().length)
    }
    await during('删除中...', () => deferErrors(remove))
  },
})

/** The detail grid of a sheet. */
export function grid<F extends Fields>({
  parent,
  buttons = [],
  tools,
  rights,
  ...listOptions
}: Grid<F>): KeyedList {
  const { table } = listOptions
  const fields = withControls(listOptions.fields, (name) => `DTE_Field_${name}`)
  for (const [name, field] of Object.entries(fields)) {
    const [fieldTools, { render }] = [tools?.[name], field]
    if (fieldTools)
      field.render = (control: Control) => [
        render?.(control),
        h(FieldTools, { table, name, tools: fieldTools }),
      ]
  }

  // Rights determine the order of all buttons, so add and edit then move from the rows to the toolbar.
  const toolbar = [refresh, ...(rights ? [create, editSelected] : []), removeSelected(parent), ...buttons]

  return rowList({
    lockedMessage: '您没有修改此数据的权限',
    ...(listOptions as ListOptions<Fields>),
    fields,
    updateChecks: true,
    confirmRemove: '您确定删除这一行吗?',
    labels: { edit: editSelected.text },
    actions: rights && [],
    corner: RowSelector,
    above: (props: { list: Rows; open: boolean }) => h(GridButtons, { ...props, buttons: toolbar, rights }),
    store(owner, list) {
      const rows = gridRows(owner, list, parent)
      return {
        ...rows,
        list() {
          if (rights) void loadRights(owner.page)
          return rows.list()
        },
        reloadAfterChange: true,
      }
    },
  })
}
