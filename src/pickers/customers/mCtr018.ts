import { terminalPicker, terminals } from '../parts/terminals'

/** The terminals of a post, for a form's second terminal field. */
export default terminalPicker('mCtr018CallBack', terminals)
