/*
 * Supplies the options of the course exam form, leaving the photos to the file server it is given.
 * A save passes its checks in order: an exam must be assigned, the score must be entered, pending
 * uploads must finish, and a photo must be present. Uploads come before the photo check so that a
 * picture still on its way counts.
 */
import { sendPhotos } from '../../../attachments/attachments'
import type { Row } from '../../../core/api/answers'
import {
  blocked,
  requireFiles,
  hiddenKey,
  display,
  text,
  withOptions,
  type Check,
  type Form,
} from '../../engine'
import type { RecordOptions } from '../../engine/record'
import type { FileServer } from './fileServers'

/**
 * Serves as the notice on the page and as the reason a save is refused. Users do not create exams,
 * so a record that is still new means that none was assigned.
 */
const noExam = '你没有考试！'

/** Waits for pending uploads first. */
const requireSentPhotos = async ({ page }: Pick<Form, 'page'>) => !(await sendPhotos(page)) && blocked

/** The score and photos of the paper for the course exam assigned to the user. */
export const courseExam = (server: FileServer) => ({
  title: '培训考试上传',
  key: 'train_course_ks_id',
  mayExist: true,
  onePage: true,
  fields: {
    train_course_ks_id: hiddenKey(0),
    ...withOptions(
      {
        train_no: display('培训编号'),
        train_title: display('培训主题'),
        course_name: display('课程名称'),
        course_room: display('培训地点'),
        course_content: display('课程内容'),
        employee_name: display('考试人'),
        dep_station_memo: display('岗位'),
      },
      { saved: false, loaded: true },
    ),
    course_df: text('考试得分', { keyboard: 'decimal', required: '请录入考试得分！' }),
  },
  files: ((key, { api }) => server.files(api, key, '培训档案考卷')) satisfies RecordOptions['files'],
  checks: [(_, { isNew }) => isNew.value && noExam] satisfies Check<Row, Pick<Form, 'isNew'>>[],
  before: { save: [requireSentPhotos, requireFiles('请上传考试照片！')] },
  labels: { files: '考试照片', notYet: noExam },
  pages: { Apply: {} },
})
