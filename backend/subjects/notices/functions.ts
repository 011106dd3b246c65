/*
 * Answers the older pages' requests for notices and report links. Both notice functions start from
 * noticesOf for the user of the call, so the employee ids among the parameters don't affect the
 * result. They differ in filter and shape: one searches a type by title and pages the result, the
 * other returns regulations by read state.
 */
import { serverFunction, type ServerFunction } from '../../server/functions/function'
import { pageOf } from '../../server/paging'
import { noticesOf } from './store'

/** Notices and reports, as the older home pages request them. */
export const noticeFunctions: Record<string, ServerFunction> = {
  getmyoamsginfoforpdf: serverFunction(
    {
      in_dep_id: 'int',
      in_dep_station_id: 'int',
      in_employee_id: 'int',
      in_employee_no: 'varchar',
      in_portal_msg_subtype: 'int',
      in_protal_msg_maintype: 'int',
      in_pageindex: 'int',
      in_pagesize: 'int',
      in_iskn: 'int',
      in_title: 'varchar',
    },
    ({ in_protal_msg_maintype, in_pageindex, in_pagesize, in_title }, { tables, user }) => {
      // An empty title is contained in all titles and so doesn't narrow the list.
      const notices = noticesOf(tables, user).filter(
        ({ maintype_id, msg_title }) =>
          maintype_id === in_protal_msg_maintype && String(msg_title).includes(in_title),
      )
      const { total, data } = pageOf(notices, in_pageindex, in_pagesize)
      // The answer is a bare list of rows, so the total is repeated in each of them; an empty page
      // carries no total.
      return data.map(({ isRead, ...notice }) => ({ ...notice, isread: isRead, totalcount: total }))
    },
  ),
  /** The regulations that everybody has to know, unread or read. */
  getmyyzyhinfo: serverFunction(
    { in_employee_id: 'int', in_isread: 'int' },
    ({ in_isread }, { tables, user }) => {
      // The type is found by its name, so renaming it would empty this list.
      const type = tables.find('portal_msg_maintype', 'maintype_name', '制度文件')?.maintype_id
      return noticesOf(tables, user).filter(
        ({ maintype_id, isRead }) => maintype_id === type && isRead === Boolean(in_isread),
      )
    },
  ),
  getoareportsetinfoforoa: serverFunction(
    { in_dep_id: 'int', in_dep_station_id: 'varchar', in_employee_id: 'varchar' },
    (_, { tables }) => tables.rows('oa_report_set'),
  ),
}
