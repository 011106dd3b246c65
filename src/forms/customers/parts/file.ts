import { signedInUser } from '../../../core/api/baseInfo'
import { acceptedOrAlert, type ApiClient } from '../../../core/api/apiClient'
import { alert, toast } from '../../../platform/dialogs'
import { blocked, inTable, recordRows, checkRows, type Form } from '../../engine'
import { identityChecks, personFile } from './person'

const rows = recordRows({ parent: 'client_id', author: { NotSaveUserInfo: true } })
const person = personFile({ family: rows, work: rows })

/** The server does not delete a customer's rows with the customer. A failure stops the deletion. */
async function deleteRowsFirst({ api, key }: Pick<Form, 'api' | 'key'>) {
  const BuzData = Object.values(person.lists).map(({ table }) => ({
    TableName: table,
    BuzPKID: key(),
    PKFieldName: person.key,
  }))
  const outcome = await api.newauth('buzbatchdelete_url', { BuzData })
  return !(await acceptedOrAlert(outcome, { prefer: 'errorMsgTxt' })) && blocked
}

export const identityAndBirthdayChecks = [...identityChecks, ['borth_date', '请填写客户生日!']] as const

/** A customer profile form, stored in `table` through the record service. */
export const customerFile = (table: string) => ({
  ...person,
  recordApi: inTable(table, { identifyBy: { dep_station_id: 'int', client_name: 'varchar' } }),
  async loadInitial({ api }: { api: ApiClient }) {
    const user = await signedInUser(api)
    return (
      user && {
        in_dep_station_id: user.employeeStationID,
        dep_station_id: user.employeeStationID,
        makeman_name: user.employeeStationName,
      }
    )
  },
  checks: identityAndBirthdayChecks,
  notifySaved: (wasNew: boolean) => (wasNew ? alert : toast)('保存成功'),
  refused: '保存主单数据失败,',
  // Regular and VIP profiles share the row tables, so nothing is deleted until both lists have loaded.
  before: {
    Del: [checkRows('familylist', () => false), checkRows('worklist', () => false), deleteRowsFirst],
  },
})
