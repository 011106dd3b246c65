import { pickerPage, joinTexts } from '../engine/definition'
import { fromTable } from '../engine/sources'

/** The columns by which the places are searched, by the names of the inputs. */
const columns = { qy: 'sq', sq: 'province', cs: 'city' }

/** Places where social security is paid (社保缴纳地). */
export default pickerPage({
  title: '选择社保缴纳地',
  rows: {
    qelselect: fromTable('oa_social', (state) =>
      Object.entries(columns).flatMap(([input, column]) =>
        state[input] ? [[column, 'in', state[input], 'varchar']] : [],
      ),
    ),
  },
  search: { qy: '大区', sq: '省份', cs: '城市' },
  text: ({ province, city }) => joinTexts(province, city),
  note: ({ sq }) => joinTexts(sq),
  required: '请选择部门！',
  callback: 'mDeptCallBack',
})
