import { postParameters, postTypes } from '../../core/api/posts'
import { callFunction } from '../../core/api/queries'
import { pickerPage, joinTexts } from '../engine/definition'
import { postPicker } from '../engine/posts'
import { fixedRows } from '../engine/sources'

/** Posts with their departments, to which an employee or a headcount moves. */
const posts = postPicker('mCtr003CallBack', {
  qelselect: {
    types: postTypes,
    posts: (api, filter) =>
      callFunction(api, 'funclistquery_url2', 'GetDepStationSelect3', [
        ...postParameters(filter),
        ['in_dep_name', 'text', ''],
      ]),
  },
})

/** The legacy server has no such list, so this page offers sample rows. */
const samples = pickerPage({
  title: '选择人员',
  rows: {
    select: fixedRows(
      Array.from({ length: 100 }, (_, index) => ({
        name: `张三${index + 1}`,
        no: index + 1,
        gw: '程序员',
        bm: '研发中心',
      })),
    ),
  },
  text: ({ name }) => joinTexts(name),
  note: ({ bm, gw }) => joinTexts(bm, gw),
  required: '请选择人员！',
  callback: 'mCtr003CallBack',
})

export default { ...posts, ...samples }
