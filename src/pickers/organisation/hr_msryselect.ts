import { pickerPage } from '../engine/definition'
import { candidatesOf } from '../parts/candidates'

/** Candidates who have been interviewed. */
export default pickerPage({
  ...candidatesOf('GetMSRYList'),
  title: '选择面试人员',
  required: '请选择人员！',
  callback: 'mMSRYCallBack',
})
