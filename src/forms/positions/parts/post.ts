import { newcommonOpeners } from '../../../core/pickeropeners'
import { filed, isNothing, pickedRow, shown } from '../../engine'

/** The post that an employee is to take, with its department. */
export const newPost = {
  ...pickedRow(
    '转入岗位',
    {
      station_name: 'dep_station_memo',
      station_id: 'dep_station_id',
      trans_dep_id: 'dep_id',
      trans_dep_name: 'dep_name',
    },
    { opener: newcommonOpeners.openmCtr003, asks: () => ['bkhr_gwbtn'] },
    { control: 'ryxm' },
  ),
  trans_dep_name: shown('转入部门'),
}

export const newPostChecks = [...filed, ['station_id', '请选择转入岗位!', isNothing]] as const
