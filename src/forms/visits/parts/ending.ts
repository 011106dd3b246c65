import { rowsOf } from '../../../core/api/answers'
import { rawType } from '../../../core/api/procedures'
import { tableQuery } from '../../../core/api/queries'
import { during } from '../../../platform/dialogs'
import { blocked, requireFiles, type Form } from '../../engine'
import { fetchDepartmentCode, isMedical, visitsForGoals, type QueryOptions } from './department'

/** Ending a visit requires a photo, unless the visitor's department is exempt. */
export const requirePhoto = (queryOptions: QueryOptions) => (form: Form) =>
  during('处理中...', async () => {
    const out_is = await fetchDepartmentCode(form, queryOptions)
    if (out_is === 'lost') return blocked
    if (out_is === 'refused') return '结束失败请联系系统管理员！'
    return !visitsForGoals({ out_is }) && requireFiles('请上传拍照图片！！')(form)
  })

/** Reminds the visitor to scan if their post has no scanned purchase for this shop. */
export const scanReminder =
  ({ integer }: QueryOptions) =>
  async ({ api, record }: Form) => {
    if (isMedical(record)) return
    const query = tableQuery('oa_zdsm_tj_v', [
      ['dep_station_id', '=', record.employeeStationID, integer],
      ['unit_name', '=', record.unit_name, rawType('text')],
    ])
    const scans = await during('处理中...', () => api.newauth('listquery_url', query))
    if (scans.is === 'accepted' && !rowsOf(scans.answer).length)
      return `办理成功！终端：${record.unit_name}的产品扫码还没有扫码，请记得到终端扫码进行防窜货扫码！`
  }
