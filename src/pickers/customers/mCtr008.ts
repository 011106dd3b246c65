import { terminalPicker, terminals } from '../parts/terminals'

/** The terminals of a post. */
export default terminalPicker('mCtr008CallBack', terminals)
