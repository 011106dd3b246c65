/*
 * Answers requests about the user's own account, attachments, departments and the lists that forms
 * choose from. Uploading and owning a file are separate: AddFile ties a file that is already
 * stored to a form, and GetFileInfoList then finds it by the same form id and type. The remaining
 * services read tables or the signed-in user, save for the password change and the logged
 * position, which write.
 */
import { refuse } from '../answer'
import { classesOf } from '../functions/lookups'
import { service } from '../service'
import { flag, id, number, object, text } from '../shape'
import { history } from './auditlog'
import { modelService, type FirstCall, type FirstService } from './call'

/**
 * One service under two paths, so that both delete in the same way.
 */
const deleteFile = modelService(object({ file_id: id }), ({ file_id }, { files }) => files.remove(file_id))

/** The user, the organisation, attachments and the lists that forms choose from. */
export const officeServices: Record<string, FirstService> = {
  'Common/UpdateMyPassword': modelService(
    object({ OldPwd: text, PasswordConfirmed: text, password: text }),
    ({ OldPwd, PasswordConfirmed, password }, { sessions, user }) => {
      // Compares the two entries of the new password first; the old one is handed to sessions
      // together with the new.
      if (password !== PasswordConfirmed) refuse('两次输入新密码不一致！')
      sessions.changePassword(user, OldPwd, password)
    },
  ),
  'Common/GetQSNo': modelService(object({ in_field_name: text }), (_, { flows }) => flows.nextFileNumber()),
  'Common/GetArchInfo': service(object({}), (_, { tables }: FirstCall) => tables.rows('oa_arch')),
  'SendGoods/GetClassInfo': service(object({ in_flag: text }), ({ in_flag }, { tables }: FirstCall) =>
    classesOf(tables, in_flag),
  ),
  'crmCommon/GetPrds': service(object({ in_dep_station_id: text }), (_, { tables }: FirstCall) =>
    tables.rows('xs_cp'),
  ),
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
      // An id of 0 means that the form has no key yet, and a file cannot be tied to it.
      if (!Form_ID) refuse('请先保存基本信息！')
      const file = files.find(File_Name)
      // A file takes an owner once: after form_id is set, a second call for it is refused. The
      // return also tells the compiler that file exists below.
      if (!file || file.form_id) return refuse('没有此文件，或文件已有所属申请')
      // Kept as text because GetFileInfoList asks with a text Form_ID; form 12 is stored as '12'.
      file.form_id = String(Form_ID)
      file.form_type = Form_Type
      file.file_realname = File_Realname
      file.file_clienttype = File_ClientType
    },
  ),
  'Common/DelFile': deleteFile,
  'SendGoods/DelFileInfo': deleteFile,
  /** The firm's departments lie side by side under its root, which has the key 0. */
  'WorkFlow/GetDepartTree': service(object({ deptID: id }), ({ deptID }, { tables }: FirstCall) => {
    // Departments have no children of their own here, so childs stays empty at this level.
    const departments = tables
      .rows('pub_dep')
      .map(({ dep_id, dep_name }) => ({ deptID: dep_id, deptName: dep_name, sortLevel: 1, childs: [] }))
    // Key 0 yields the made-up root with all departments below it. Another key yields that
    // department alone, or a refusal if there is none.
    if (!deptID) return { deptID: 0, deptName: '公司', sortLevel: 0, childs: departments }
    return departments.find((department) => department.deptID === deptID) ?? refuse('没有此部门')
  }),
  'UserSelect/GetUserList': service(
    object({ deptId: id, jzUser: flag }),
    ({ deptId }, { people }: FirstCall) =>
      people
        .filter(({ dep_id }) => dep_id === deptId)
        .map(({ employee_id, employee_name, station_name }) => ({
          userID: employee_id,
          userName: employee_name,
          stationName: station_name,
        })),
  ),
  'UOL/GetBuzDataLog': history,
  'UOL/LogADS': modelService(
    object({ Lat: number, Lng: number }),
    (position, { tables, user }) =>
      void tables.insert('pub_position', 'pub_position_id', { ...position, employee_id: user.employee_id }),
  ),
}

/** Asked with GET. */
export const officeQueries: Record<string, FirstService> = {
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
