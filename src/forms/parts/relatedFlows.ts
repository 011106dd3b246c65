/*
 * Links other requests to the one being edited, as rows of a list. The picker returns a request as
 * JSON, `linkTo` turns it into a row, and the store saves that row under the owner's key and form
 * type. Both are needed to find the links again, since keys of different form types may coincide
 * in the shared table.
 */
import { newKeyOf, type Row } from '../../core/api/answers'
import { day } from '../../core/utils/dates'
import { acceptedOrAlert, answerOrAlert } from '../../core/api/apiClient'
import { newcommonOpeners, openPicker } from '../../core/navigation/pickerOpeners'
import { rowsWhere } from '../../core/api/queries'
import { alert } from '../../platform/dialogs'
import { rowList, display, type RowOwner, type RowStore } from '../engine'
import RelatedFlow from './RelatedFlow.vue'

const [TableName, PKFieldName] = ['oa_common_relationflow', 'oa_common_relationflow_id']
/**
 * The second entry is skipped because `onAdd` passes 'flow_fileno' in its place.
 */
const [picker, , callback] = newcommonOpeners.openflow
const refusal = { prefer: 'errorMsgTxt' } as const

/** The columns saved for a picked request. */
const linkTo = (flow: Row) => ({
  flow_name: flow.flow_name,
  flow_title: flow.flow_title,
  flow_fileno: flow.flow_fileno,
  flow_starttime: flow.creationtime,
  pkid: flow.buzpkid,
  flow_versionid: flow.flow_versionid,
  instanceid: flow.instanceid,
  clearbookmark: flow.clearbookmark,
  opfrm: flow.opfrm,
  buzpkid: flow.buzpkid,
  mobile_start_viewname: flow.mobile_start_viewname,
  pc_start_viewname: flow.pc_start_viewname,
})

/** All forms share one table of links, keyed by the owning request's key and form type. */
const store = ({ api, key, formType }: RowOwner): RowStore => ({
  // Without a form type the result is undefined, not an empty list, because the links are then
  // unknown and not absent.
  async list() {
    const flowtype = await formType?.()
    if (!flowtype) return
    return rowsWhere(api, TableName, [
      ['fpkid', '=', key(), 'int'],
      ['flowtype', '=', flowtype, 'varchar'],
    ])
  },
  async add(link) {
    const flowtype = await formType?.()
    if (!flowtype) return void (await alert('没有取得单据类型，请稍后再保存'))
    // `JSON.stringify` drops the undefined key, so the new link is sent without an id. `fpkid` is
    // the owning request, while `pkid` and `buzpkid` in the link identify the picked one.
    const BuzJSON = JSON.stringify({ ...link, [PKFieldName]: undefined, fpkid: key(), flowtype })
    const outcome = await api.newauth('buzadd_url', {
      BuzData: [{ TableName, PKFieldName, BuzJSON }],
      NotSaveUserInfo: true,
    })
    const answer = await answerOrAlert(outcome, refusal)
    // The row gets the key from the answer, which `remove` later sends as `buzpkid`. Without an
    // accepted answer the result is falsy and holds no row.
    return answer && { ...link, [PKFieldName]: newKeyOf(answer, PKFieldName) }
  },
  remove: async (link) =>
    acceptedOrAlert(
      await api.newauth('buzdelete_url', { TableName, PKFieldName, buzpkid: link[PKFieldName] }),
      refusal,
    ),
})

/** A list of related requests that any second-generation request can include, as `prodlist`. */
export const relatedFlows = rowList({
  title: '相关流程',
  table: TableName,
  fields: {
    flow_name: display('流程'),
    flow_title: display('标题'),
    flow_fileno: display('编号'),
    flow_starttime: display('发起时间', { format: day }),
  },
  // By its number the picker knows the request itself, and doesn't offer it.
  onAdd: ({ page, record }, add) =>
    openPicker(page, [picker, 'flow_fileno', callback], [record.flow_fileno], (text) => {
      // Only the first picked request is used; an empty `data` array adds nothing.
      const [flow] = (JSON.parse(text) as { data: Row[] }).data
      if (flow) add(linkTo(flow))
    }),
  confirmRemove: '您确定删除此条数据?',
  below: RelatedFlow,
  controls: ['addflow', 'addflowconcel', 'addflowsave'],
  store,
})
