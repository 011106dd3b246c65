import { removal } from './parts/requests'

/** A request to remove prescription drug terminals. */
export default removal('处方药终端删除')
