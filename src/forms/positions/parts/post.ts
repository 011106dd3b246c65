/*
 * Lets a request pick the new post as one row, which fills the post and its department together.
 */
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import { headerChecks, isEmptyOrZero, rowPicker, display } from '../../engine'

/** The post that an employee is to take, with its department. */
export const newPost = {
  ...rowPicker(
    '转入岗位',
    {
      station_name: 'dep_station_memo',
      station_id: 'dep_station_id',
      trans_dep_id: 'dep_id',
      trans_dep_name: 'dep_name',
    },
    { opener: newcommonOpeners.openmCtr003, args: () => ['bkhr_gwbtn'] },
    { control: 'ryxm' },
  ),
  trans_dep_name: display('转入部门'),
}

/**
 * `isEmptyOrZero` also rejects 0, which `station_id` can hold before a post is chosen.
 */
export const newPostChecks = [...headerChecks, ['station_id', '请选择转入岗位!', isEmptyOrZero]] as const
