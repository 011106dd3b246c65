import { removal } from './parts/requests'

/** Terminals are to be taken off the list for prescription drugs. */
export default removal('处方药终端删除')
