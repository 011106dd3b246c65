import { signedInUser } from '../../../core/baseinfo'
import { accepted, type Office } from '../../../core/office'
import { alert, toast } from '../../../platform/dialogs'
import { inTable, recordRows, rowsAre, type Form } from '../../engine'
import { named, personFile } from './person'

const rows = recordRows({ parent: 'client_id', author: { NotSaveUserInfo: true } })
const person = personFile({ family: rows, work: rows })

/** The server deletes a customer without his rows, so they go first. */
async function rowsStay({ office, key }: Pick<Form, 'office' | 'key'>) {
  const BuzData = Object.values(person.lists).map(({ table }) => ({
    TableName: table,
    BuzPKID: key(),
    PKFieldName: person.key,
  }))
  return !(await accepted(await office.newauth('buzbatchdelete_url', { BuzData }), { first: 'errorMsgTxt' }))
}

export const namedAndBorn = [...named, ['borth_date', '请填写客户生日!']] as const

/** A file of persons in a table of the record service. */
export const customerFile = (table: string) => ({
  ...person,
  sending: inTable(table, { knownBy: { dep_station_id: 'int', client_name: 'varchar' } }),
  async begins({ office }: { office: Office }) {
    const user = await signedInUser(office)
    return (
      user && {
        in_dep_station_id: user.employeeStationID,
        dep_station_id: user.employeeStationID,
        makeman_name: user.employeeStationName,
      }
    )
  },
  checks: namedAndBorn,
  tellsSaved: (wasNew: boolean) => (wasNew ? alert : toast)('保存成功'),
  refused: '保存主单数据失败,',
  // Both files keep their rows in the same tables: none is deleted that the page has not listed.
  before: { Del: [rowsAre('familylist', () => false), rowsAre('worklist', () => false), rowsStay] },
})
