import { area, hasFiles, keptKey, listed, requestForm } from '../engine'

/** The papers of a training exam are handed in as attachments. */
export default requestForm({
  title: '培训考试上传',
  table: 'oa_hr_upload',
  fields: {
    sclx: listed('上传类型', 'GetSCLX', { control: 'sclxpicker', sets: ({ value }) => ({ sclxid: value }) }),
    sclxid: keptKey(),
    bz: area('备注'),
  },
  before: { next: hasFiles('请上传文件') },
  silent: ['back'],
  pages: { Apply: {}, Examine: {} },
})
