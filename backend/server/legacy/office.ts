/*
 * Handles file numbers, attachments, logs and the user's own details, one entry per address. An
 * entry pairs a schema with a function that gets the parsed body and the call. Attachments take
 * two steps: the file is uploaded without an owner, then AddFile ties it to a form and a type, the
 * same pair by which GetFileInfoList looks files up.
 */
import { refuse } from '../responses'
import { id, number, object, text } from '../schema'
import { history } from './auditLog'
import { modelService, type LegacyService } from './call'

const deleteFile = modelService(object({ file_id: id }), ({ file_id }, { files }) => files.remove(file_id))

/** The user, file numbers, attachments and logs. */
export const officeServices: Record<string, LegacyService> = {
  'Common/GetQSNo': modelService(object({ in_field_name: text }), (_, { flows }) => flows.nextFileNumber()),
  'Common/GetFileInfoList': modelService(
    object({ Form_ID: text, Form_Type: text }),
    ({ Form_ID, Form_Type }, { files }) =>
      files.of(Form_ID, Form_Type).map(({ file_id, file_realname, file_clienttype }) => ({
        file_ID: file_id,
        file_Realname: file_realname,
        file_ClientType: file_clienttype,
      })),
  ),
  /** Names the owner of an uploaded file. */
  'Common/AddFile': modelService(
    object({ Form_ID: id, File_Name: id, Form_Type: text, File_Realname: text, File_ClientType: id }),
    ({ Form_ID, File_Name, Form_Type, File_Realname, File_ClientType }, { files }) => {
      // An empty Form_ID is parsed to 0, so a record that was never saved ends here.
      if (!Form_ID) refuse('请先保存基本信息！')
      const file = files.find(File_Name)
      // A file can be claimed once: sending the same request again is refused, because form_id is
      // then set.
      if (!file || file.form_id) return refuse('没有此文件，或文件已有所属申请')
      // The key was parsed as a number but is stored as text, since GetFileInfoList reads its
      // Form_ID as text.
      file.form_id = String(Form_ID)
      file.form_type = Form_Type
      file.file_realname = File_Realname
      file.file_clienttype = File_ClientType
    },
  ),
  'Common/DelFile': deleteFile,
  'SendGoods/DelFileInfo': deleteFile,
  'UOL/GetBuzDataLog': history,
  'UOL/LogADS': modelService(
    object({ Lat: number, Lng: number }),
    (position, { tables, user }) =>
      void tables.insert('pub_position', 'pub_position_id', { ...position, employee_id: user.employee_id }),
  ),
}

/** GET endpoints. */
export const officeQueries: Record<string, LegacyService> = {
  'Common/GetMyInfo': modelService(object({}), (_, { user }) => ({
    userID: user.employee_id,
    userChnName: user.employee_name,
    deptID: user.dep_id,
    deptCode: String(user.dep_id),
    deptName: user.dep_name,
    stationID: user.station_id,
    stationName: user.station_name,
    stationString: String(user.station_id),
    curUserStations: String(user.station_id),
  })),
}
