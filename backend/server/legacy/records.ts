/*
 * Creates, loads, changes and deletes records that have no approval flow. The three writing
 * actions go through readRecord, which splits the key and isNew from the columns to store. A
 * module's own actions are spread last, so they replace shared ones of the same name.
 */
import { timeText } from '../dates'
import { refuse } from '../responses'
import { id, row } from '../schema'
import { controllers } from './controllers'
import { load, recordOf, type Action, type Module } from './module'

function readRecord(body: unknown, { key }: Module) {
  const { [key]: given, isNew, ...contents } = row(body, 'dataModel')
  const own = id(given, key)
  // The flag must be a real boolean that fits the key: an empty key becomes 0 and needs true, key
  // 12 needs false.
  return isNew === !own ? { own, contents } : refuse(`isNew 与 ${key} 不符`)
}

const addMainInfo: Action = (body, { tables }, module) => {
  const { table, key, title } = module
  const { own, contents } = readRecord(body, module)
  if (own) refuse(`${title}已经保存，不能再次新增`)
  // The contents come after make_date, so a date sent by the page replaces the server's time.
  return { [key]: tables.insert(table, key, { make_date: timeText(new Date()), ...contents })[key] }
}

const updateMainInfo: Action = (body, call, module) => {
  const { own, contents } = readRecord(body, module)
  // Columns that the page leaves out keep their values; recordOf refuses key 0.
  Object.assign(recordOf(call, module, own), contents)
}

const delMainInfo: Action = (body, { tables }, module) => {
  const { own } = readRecord(body, module)
  tables.remove(module.table, module.key, own)
  // Rows of the lists are matched by their parent column, not by their own key.
  for (const { table, parent } of Object.values(module.rows ?? {})) tables.remove(table, parent, own)
}

/** The paths of a controller whose records have no flow: its own actions, and those for the record itself. */
export const recordController = ({ actions, ...module }: Omit<Module, 'appTID'>) =>
  controllers([
    {
      ...module,
      appTID: '',
      actions: { getdetail: load, addMainInfo, updateMainInfo, delMainInfo, ...actions },
    },
  ])
