import { familyPicker } from '../parts/family'

/** The person for whose support an employee deducts taxes. */
export default familyPicker('familyCallBack2')
