import { pickerPage } from '../engine/definition'
import { candidatesOf } from '../parts/candidates'

/** Interview assessments, by their candidates. */
export default pickerPage({
  ...candidatesOf('GetMSPGList'),
  title: '选择面试评估',
  required: '请选择面试评估！',
  callback: 'mMSPGCallBack',
})
