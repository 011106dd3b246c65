import { familyPicker } from '../parts/family'

/** The child for whose education an employee deducts taxes. */
export default familyPicker('familyCallBack')
