/*
 * Records when and where employees check in and out, one row per person and day, and judges each
 * time against fixed hours. A new and a legacy set of services share the same functions and differ
 * only in how they describe photos. A punch creates or updates today's row; a legacy photo can be
 * attached only after that, because it needs the row's key. The status page reads the same row
 * together with the photos filed under it.
 */
import { dayText, inDays, timeText } from '../server/dates'
import type { StoredFile } from '../server/files'
import { modelService } from '../server/legacy/call'
import { authorship, type Person } from '../server/people'
import { refuse } from '../server/responses'
import { id, list, object, optional, row, scalar, text, type Parser } from '../server/schema'
import { service, type Call } from '../server/service'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'

/**
 * The part of a call these functions need, so that calls of both generations can be passed in.
 */
type Office = Pick<Call, 'user' | 'tables' | 'files'>

const checkIn = {
  kind: '上班签到',
  // Zero-padded HH:MM texts sort like times. 09:00 itself is still on time and 09:01 is late.
  judge: (time: string) => (time <= '09:00' ? '正常' : '迟到'),
  columns: ['in_work_time', 'in_work_addr', 'in_flag'],
} as const

const checkOut = {
  kind: '下班签退',
  // Leaving at 17:30 sharp is normal, at 17:29 early.
  judge: (time: string) => (time < '17:30' ? '早退' : '正常'),
  columns: ['out_work_time', 'out_work_addr', 'out_flag'],
} as const

/**
 * The columns of both sides stand in the same order, time, address, flag, and are taken apart by
 * position elsewhere.
 */
type Side = typeof checkIn | typeof checkOut

const table = 'oa_work_inout'
const key = 'oa_work_inout_id'

/** The one record of the employee's check-in and check-out today. */
const todaysRecord = ({ tables, user }: Office): Row | undefined =>
  tables
    .rows(table)
    .find((row) => row.employee_id === user.employee_id && row.work_date === dayText(new Date()))

/**
 * All six punch columns start as empty text, so a side not yet punched counts as not done and its
 * result trims to nothing.
 */
const newRecord = ({ tables, user }: Office): Row =>
  tables.insert(table, key, {
    ...authorship(user),
    work_date: dayText(new Date()),
    ...Object.fromEntries([...checkIn.columns, ...checkOut.columns].map((column) => [column, ''])),
    report_makedate: '',
    report_memo: '',
    isworkflowapproved: 0,
  })

/** When a punch was made and how it was judged. */
const resultOf = (record: Row, { columns: [time, , flag] }: Side) =>
  `${String(record[time]).slice(11, 16)} ${String(record[flag])}`.trim()

/** What the punch page shows when it opens; each generation describes photos its own way. */
function todaysPunches(office: Office, photo: (file: StoredFile) => object) {
  const record = todaysRecord(office)
  // Without a record this gives undefined, which becomes null in the reply; a record without
  // photos gives an empty list.
  const photos = ({ kind }: Side) => record && office.files.of(String(record[key]), kind).map(photo)
  return {
    todayWorkDate: dayText(new Date()),
    inTime: '08:00-09:00',
    outTime: '17:30-20:00',
    checkInAddress: record?.in_work_addr ?? '',
    checkOutAddress: record?.out_work_addr ?? '',
    todayIsCheckIn: Boolean(record?.in_work_time),
    todayIsCheckOut: Boolean(record?.out_work_time),
    inTimeCheckStatus: record ? resultOf(record, checkIn) : '',
    outTimeCheckStatus: record ? resultOf(record, checkOut) : '',
    checkInPhotoModels: photos(checkIn) ?? null,
    checkOutPhotoModels: photos(checkOut) ?? null,
    checkInMainID: record?.[key] ?? 0,
    checkOutMainID: record?.[key] ?? 0,
  }
}

/** A punch as a page sends it, with its new photos in that generation's format. */
const punchRequest = (photo: Parser<unknown>) =>
  object({
    in_inout_flag: text,
    in_gps_addr: text,
    in_jd: scalar,
    in_wd: scalar,
    CheckinPhotos: optional(list(photo)),
    CheckOutPhotos: optional(list(photo)),
  })

/** Records a punch at the server's time; a second one of its kind replaces the first. */
function punch(request: ReturnType<ReturnType<typeof punchRequest>>, office: Office) {
  const { in_inout_flag, in_gps_addr, CheckinPhotos, CheckOutPhotos } = request
  // Only the text 0 means checking in; any other value counts as checking out.
  const side = in_inout_flag === '0' ? checkIn : checkOut
  // The list for the punched side must be present, though it may be empty. This comes before the
  // record is created, so a refused request leaves no blank row behind.
  if (!(side === checkIn ? CheckinPhotos : CheckOutPhotos)) refuse('请求缺少照片列表')
  const record = todaysRecord(office) ?? newRecord(office)
  // The server's clock is used, not a time from the page. Characters 11 to 16 are the hour and
  // minute: 2024-05-06 08:52:10 gives 08:52.
  const now = timeText(new Date())
  const [time, address, flag] = side.columns
  // Writes only the three columns of this side, so checking out leaves the morning's entry alone.
  Object.assign(record, { [time]: now, [address]: in_gps_addr, [flag]: side.judge(now.slice(11, 16)) })
  return { checkResult: resultOf(record, side), mainID: record[key] }
}

/** Attaches an uploaded photo to the employee's record of today. */
function attachPhoto(office: Office, record: number, fileId: number, isCheckIn: boolean): void {
  // The sent key must equal that of the caller's own record of today, which rules out earlier
  // days, other employees and a zero key.
  if (!record || todaysRecord(office)?.[key] !== record) refuse('请先签到或签退')
  const file = office.files.find(fileId)
  // A set form_id means the photo already belongs to a record, and it is not moved to another.
  if (!file || file.form_id) return refuse('没有此照片，或照片已有所属记录')
  // Stored as text because the status page looks photos up by the key as text, and by the kind set
  // on the next line.
  file.form_id = String(record)
  file.form_type = (isCheckIn ? checkIn : checkOut).kind
}

/** A punch of each working day of the last month; on some days the employee came late or forgot to sign out. */
function addPunches(tables: Tables, { employee_id, station_id }: Person): void {
  // Runs from 30 days ago to yesterday, so today is left free for a real punch.
  for (let day = -30; day < 0; day++) {
    const date = inDays(day)
    // Sunday is 0 and Saturday 6, and both leave no remainder when divided by 6.
    if (date.getDay() % 6 === 0) continue
    // Picks days -27, -18 and -9, while the next line picks -22 and -11, so within this range no
    // day is both late and forgotten.
    const isLate = day % 9 === 0
    const isForgotten = day % 11 === 0
    const record: Row = {
      employee_id,
      employee_stationid: station_id,
      work_date: dayText(date),
      in_work_time: timeText(isLate ? inDays(day, 9, 21) : inDays(day, 8, 52)),
      in_work_addr: '浙江省杭州市滨江区江南大道588号',
      in_flag: isLate ? '迟到' : '正常',
      out_work_time: isForgotten ? '' : timeText(inDays(day, 17, 36)),
      out_work_addr: isForgotten ? '' : '浙江省杭州市西湖区文三路90号',
      out_flag: isForgotten ? '未签退' : '正常',
      report_makedate: '',
      report_memo: '',
      isworkflowapproved: 0,
    }
    tables.insert(table, key, record)
  }
}

/** Checking in and out, which has no workflow. */
export default {
  services: {
    'attendance/today': service(object({}), (_, call) =>
      todaysPunches(call, ({ file_id, file_realname }) => ({ file_id, file_realname })),
    ),
    'attendance/punch': service(punchRequest(row), punch),
  },
  legacyServices: {
    'ydkq/GetTodayCheckedStatus': modelService(object({}), (_, call) =>
      todaysPunches(call, ({ file_id }) => ({ fileName: String(file_id), fileID: file_id })),
    ),
    'ydkq/AddhrOAWorkInout': modelService(punchRequest(text), punch),
    'ydkq/SaveCheckImgs': modelService(
      object({
        CheckinPhotoFileName: optional(id),
        CheckOutPhotoFileName: optional(id),
        MainID: id,
        in_gps_addr: text,
      }),
      ({ CheckinPhotoFileName: ofCheckIn, CheckOutPhotoFileName: ofCheckOut = 0, MainID }, call) =>
        attachPhoto(call, MainID, ofCheckIn ?? ofCheckOut, ofCheckIn !== undefined),
    ),
  },
  // Only the first person gets this history; with no people nothing is added.
  masterData: ({ tables, people: [representative] }) => {
    if (representative) addPunches(tables, representative)
  },
} satisfies Subject
