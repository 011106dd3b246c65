/*
 * Adapts the legacy server's department tree and user lists to the employee picker.
 */
import { auth, listAnswer } from '../../core/legacy/server'
import { employeePicker } from '../engine/employees'

const isDepartment = (answer: object) => 'childs' in answer

/** Users of the legacy server, browsed by department tree. */
export default employeePicker({
  isTree: true,
  async departments(_, deptID = '') {
    const outcome = await auth('WorkFlow/GetDepartTree', { deptID }, { accepts: isDepartment })
    // The server answers with one department object, but the picker reads rows from executedModel,
    // so the object becomes a list of one. Other outcomes pass through unchanged.
    return outcome.is === 'accepted' ? { ...outcome, answer: { executedModel: [outcome.answer] } } : outcome
  },
  people: (_, deptId) => auth('UserSelect/GetUserList', { deptId, jzUser: true }, { accepts: listAnswer }),
  names: {
    department: 'deptID',
    departmentName: 'deptName',
    person: 'userID',
    personName: 'userName',
    post: 'stationName',
  },
  callback: 'c6EmployeeCallBack',
})
