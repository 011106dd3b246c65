import { applicantButtons, hidden, requestForm, display } from '../engine'
import { terminalRows } from '../parts/terminalRows'

const title = '核心终端新增申请'
const heading = '会议室申请'

/** The meeting-room request. It is numbered and stored as a core terminal request; the server has no room columns. */
export default requestForm({
  title,
  heading,
  table: 'oa_hxzd_sq',
  sets: ['views'],
  // The post is only sent if it was loaded with the record.
  fields: {
    dep_station_id: hidden(undefined),
    dep_station_name: display('商务代表', {
      initial: undefined,
      visible: (record) => !!record.dep_station_name,
    }),
  },
  lists: { chanplist: terminalRows('oa_hxzd_sq_id') },
  onLoad(form) {
    // Approvers identify a request by its title.
    if (form.isNew.value) form.record.flow_title = form.record.flow_title.replace(title, heading)
  },
  unsavedMessage: '请先保存基本信息！',
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: { lock: 'ended' },
  },
})
