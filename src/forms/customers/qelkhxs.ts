/*
 * Defines the monthly sales sheet of one product for one post, saved by a stored procedure, with
 * the customers' counts in the `dtllist` rows. A new sheet takes its post, department and employee
 * from the signed-in user. Adding another sheet carries the month over but not the product.
 */
import { signedInUser } from '../../core/api/baseInfo'
import { toast } from '../../platform/dialogs'
import { byProcedure, hidden, hiddenKey, recordActions, recordForm, display } from '../engine'
import { dtllist } from './parts/counts'
import { salesMonth, soldProduct } from './parts/sales'

/** 客户动销: how much of one product each customer of a post has sold in a month. */
export default recordForm({
  title: '客户动销跟踪表',
  key: 'oa_client_sell_id',
  // The page that opens an existing sheet passes its key as `appO_Id`, a name that differs from
  // the form's own key column.
  initialKey: ({ page }) => page.extras.appO_Id,
  recordApi: byProcedure('oa_client_sell', {
    save: 'pro_oa_client_sell_edit',
    columns: {
      dep_station_id: 'integer',
      dep_station_name: 'varchar',
      dep_id: 'integer',
      dep_name: 'varchar',
      employee_id: 'integer',
      employee_name: 'varchar',
      employee_no: 'varchar',
      period_id: 'integer',
      period_name: 'varchar',
      cp_id: 'integer',
      cp_jc: 'varchar',
    },
    identifyBy: { dep_station_id: 'integer', period_id: 'integer', cp_id: 'integer' },
  }),
  fields: {
    cp_jc: soldProduct('cp_id'),
    cp_id: hiddenKey(0),
    period_name: salesMonth('period_id'),
    period_id: hiddenKey(0),
    employee_name: display('填报人'),
    employee_id: hiddenKey(0),
    employee_no: hidden(''),
    dep_name: display('部门'),
    dep_id: hiddenKey(0),
    dep_station_name: display('岗位'),
    dep_station_id: hiddenKey(0),
  },
  // Translates the user's properties into the column names that the save procedure takes. These
  // columns have no input of their own, so they must be filled here.
  async loadInitial({ api }) {
    const user = await signedInUser(api)
    return (
      user && {
        dep_station_id: user.employeeStationID,
        dep_station_name: user.employeeStationName,
        dep_id: user.employeeDeptID,
        dep_name: user.employeeDeptName,
        employee_id: user.employeeID,
        employee_no: user.employeeNO,
        employee_name: user.employeeName,
      }
    )
  },
  checks: [
    ['cp_jc', '请选择销售产品！'],
    ['period_name', '请选择销售月份!'],
  ],
  // Just the first save shows the toast. For a later save this yields false.
  notifySaved: (wasNew) => wasNew && toast('保存成功'),
  lists: { dtllist },
  unsavedMessage: '当前基本信息没有保存，请保存后才能再次新增单据！',
  actions: recordActions({
    noun: '单据',
    confirmDelete: '请确定是否要删除当前动销单据，如果再次确认，数据将清除并不可恢复，请确认？',
    carryOver: ['period_id', 'period_name'],
  }),
  pages: { Apply: {} },
})
