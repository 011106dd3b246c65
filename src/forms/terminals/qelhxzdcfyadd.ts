import { addition } from './parts/requests'

/** A request to make hospitals and clinics prescription drug terminals. */
export default addition('处方药终端新增', ['站点', '服务中心', '社区', '民营', '三级', '其他', '二级'])
