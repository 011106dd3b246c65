import { textarea, requireFiles, hiddenKey, lookup, requestForm } from '../engine'

/** The papers of a training exam are handed in as attachments. */
export default requestForm({
  title: '培训考试上传',
  table: 'oa_hr_upload',
  fields: {
    sclx: lookup('上传类型', 'GetSCLX', {
      control: 'sclxpicker',
      toValues: ({ value }) => ({ sclxid: value }),
    }),
    sclxid: hiddenKey(),
    bz: textarea('备注'),
  },
  before: { next: requireFiles('请上传文件') },
  pages: { Apply: {}, Examine: {} },
})
