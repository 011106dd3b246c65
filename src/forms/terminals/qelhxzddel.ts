import { removal } from './parts/requests'

/** Terminals are to be core terminals no longer. */
export default removal('核心终端删除申请')
