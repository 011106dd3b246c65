import { picker, words } from './engine/definition'

/** The districts and counties of the country. */
export default picker({
  title: '选择地区',
  rows: {
    qelselect: ({ office }) =>
      office.newauth('listquery_url', {
        TableName: 'pub_area_admin',
        SQLQueryFields: [{ FieldName: 'area_admin_level', OP: '=', Value: 3, FieldType: 'int' }],
      }),
  },
  search: { area_all_name: '地区名称' },
  searchesHere: true,
  text: ({ area_all_name }) => words(area_all_name),
  missing: '请选择地区！',
  callback: 'areaselCallBack',
})
