import { removal } from './parts/requests'

/** A request to remove core terminals. */
export default removal('核心终端删除申请')
