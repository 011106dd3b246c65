import { sendPhotos } from '../../../attachments/attachments'
import type { Row } from '../../../core/answers'
import { hasFiles, keptKey, shown, text, type Check, type Form } from '../../engine'
import type { RecordRules } from '../../engine/record'
import type { FileServer } from './fileServers'

const noExam = '你没有考试！'

/** A photo that is still on its way is waited for. */
const hasUnsentPhotos = async ({ page }: Pick<Form, 'page'>) => !(await sendPhotos(page))

/** The score and the photographed paper of the course exam that is set for the user. */
export const courseExam = (server: FileServer) => ({
  title: '培训考试上传',
  key: 'train_course_ks_id',
  mayExist: true,
  onePage: true,
  fields: {
    train_course_ks_id: keptKey(0),
    train_no: shown('培训编号'),
    train_title: shown('培训主题'),
    course_name: shown('课程名称'),
    course_room: shown('培训地点'),
    course_content: shown('课程内容'),
    employee_name: shown('考试人'),
    dep_station_memo: shown('岗位'),
    course_df: text('考试得分', { keys: 'decimal', missing: '请录入考试得分！' }),
  },
  files: ((key, { office }) => server.files(office, key, '培训档案考卷')) satisfies RecordRules['files'],
  checks: [(_, { isNew }) => isNew.value && noExam] satisfies Check<Row, Pick<Form, 'isNew'>>[],
  before: { save: [hasUnsentPhotos, hasFiles('请上传考试照片！')] },
  words: { files: '考试照片', notYet: noExam },
  pages: { Apply: {} },
})
