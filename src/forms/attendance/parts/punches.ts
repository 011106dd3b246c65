import { reactive, ref, watch } from 'vue'
import { useAttachments, type Attachment, type FileStore } from '../../../attachments/attachments'
import { newKeyOf, rowOf, type Row } from '../../../core/api/answers'
import { day, today } from '../../../core/utils/dates'
import { answerOrAlert } from '../../../core/api/apiClient'
import { exclusive, waitBriefly } from '../../../core/async/concurrency'
import { getPosition } from '../../../core/position'
import { acceptedRow, type Outcome } from '../../../core/api/transport'
import { usePage } from '../../../pages/pages'
import { confirm, during } from '../../../platform/dialogs'
import { storage } from '../../../platform/storage'

/** The servers' field names for a check-in, and the ids of its controls. */
const checkIn = {
  word: '签到',
  controls: { send: 'qiandaobtn', locate: 'sxqdgps', photo: 'qdpz' },
  /** The attachment type of its photos. */
  kind: '上班签到',
  in_inout_flag: '0',
  due: 'inTime',
  isDone: 'todayIsCheckIn',
  status: 'inTimeCheckStatus',
  address: 'checkInAddress',
  mainID: 'checkInMainID',
  photos: 'checkInPhotoModels',
  sentPhotos: 'CheckinPhotos',
  newPhoto: 'CheckinPhotoFileName',
  /** The storage key for the time of the last check-in. */
  lastTime: '$checkintime',
}

type Names = typeof checkIn

const checkOut: Names = {
  word: '签退',
  controls: { send: 'qiantuibtn', locate: 'sxqtgps', photo: 'qtpz' },
  kind: '下班签退',
  in_inout_flag: '1',
  due: 'outTime',
  isDone: 'todayIsCheckOut',
  status: 'outTimeCheckStatus',
  address: 'checkOutAddress',
  mainID: 'checkOutMainID',
  photos: 'checkOutPhotoModels',
  sentPhotos: 'CheckOutPhotos',
  newPhoto: 'CheckOutPhotoFileName',
  lastTime: '$checkouttime',
}

const newPunch = (names: Names) => ({
  names,
  /** The time window in which it is due. */
  due: '',
  /** Whether it is known if it was made today: not before that has loaded, nor after its response was lost. */
  isKnown: false,
  /** Whether it was sent since today's status was requested, which then may not include it. */
  wasSent: false,
  isDone: false,
  /** The server's assessment of the punch. */
  status: '',
  /** The address at which it was made. */
  place: '',
  /** The record to which photos are added: that of a punch made on this page, or shortly before it was opened. */
  mainID: '' as string | number,
  /** The work day of that record, which can end after midnight. */
  recordDate: '',
  /** Today's status as loaded when the page was opened. */
  today: {} as Row,
  /** The new photos, in the format in which the next punch sends them. */
  sent: [] as readonly unknown[],
  /** The position to send with the next punch. */
  position: { in_gps_addr: '', in_jd: '' as number | '', in_wd: '' as number | '' },
})

export type Punch = ReturnType<typeof newPunch>

/** The server adapter for an employee's punches (check-in and check-out) and their photos. */
export interface PunchServer {
  /** The placeholder for an address that was not found. */
  noAddress: string
  /** Whether a punch has succeeded even if the response has no record key. */
  succeedsWithoutKey: boolean
  /** How long after a punch a reopened page can still add photos to it. */
  photoWindowMs: number
  today(): Promise<Outcome>
  punch(request: Row): Promise<Outcome>
  /** Extracts the photos of an earlier punch from today's status. */
  photosIn(status: Row, names: Names): Attachment[]
  files(punch: Punch): FileStore
}

/** The confirmation to show before a punch that may overwrite an earlier one. */
function overwriteWarning({ isDone, isKnown, names: { word } }: Punch): string | undefined {
  if (isDone) return `您已经进行了${word}，如果再次${word}，会更新考勤数据，请确认`
  if (!isKnown) return `今日考勤状态未确认，如果您已经${word}，再次${word}会更新考勤数据，请确认`
}

/** The day's check-in and check-out. */
export function usePunches(server: PunchServer) {
  const punches = reactive([newPunch(checkIn), newPunch(checkOut)])
  const page = usePage()
  const cards = punches.map((punch) => ({ punch, photos: useAttachments(page, server.files(punch)) }))
  const workDate = ref(today())

  // Photos that couldn't be sent go to no other record than their own.
  for (const { punch, photos } of cards) {
    watch(
      () => String(punch.mainID),
      () => photos.unsent.clear(),
    )
  }

  const locate = exclusive(async (...located: Punch[]) => {
    const fix = await getPosition()
    if (!fix) return
    const { longitude: in_jd, latitude: in_wd } = fix.coords
    for (const punch of punches) {
      // One that has no position yet takes any.
      if (located.includes(punch) || punch.position.in_jd === '')
        punch.position = { in_gps_addr: fix.addresses || server.noAddress, in_jd, in_wd }
    }
  })

  /** The position request that started when the page was opened. */
  let locating = Promise.resolve()

  function show({ punch, photos }: (typeof cards)[number], status: Row) {
    const { names } = punch
    if (punch.recordDate < workDate.value) Object.assign(punch, { mainID: '', sent: [] })
    punch.recordDate = workDate.value
    punch.today = status
    const text = (name: string) => String(status[name] ?? '')
    punch.due = text(names.due)
    if (!punch.wasSent) {
      punch.isKnown = true
      punch.isDone = Boolean(status[names.isDone])
      punch.status = text(names.status)
      punch.place = punch.isDone ? text(names.address) : ''
    }
    const isRecent = Date.now() - Number(storage.get(names.lastTime)) < server.photoWindowMs
    if (punch.isDone && isRecent) punch.mainID ||= (status[names.mainID] as Punch['mainID'] | null) ?? ''
    photos.items.value = server.photosIn(status, names)
    void photos.load()
  }

  /** The phone's date when the status was last requested. The work day that the server then names can be another. */
  let requestedOn = today()

  const open = exclusive(async () => {
    const isNewDay = requestedOn !== today()
    requestedOn = today()
    for (const punch of punches) {
      // The record stays until the status names a later work day.
      const { names, mainID, recordDate } = punch
      Object.assign(punch, isNewDay ? { ...newPunch(names), mainID, recordDate } : { wasSent: false })
    }
    if (isNewDay) workDate.value = today()
    // Without a dialog, since a punch that has to wait for it may be late.
    const status = acceptedRow(await server.today())
    if (!status) return
    workDate.value = day(status.todayWorkDate) || today()
    for (const card of cards) show(card, status)
    if (!locate.busy.value) locating = locate(...punches)
  })

  const send = exclusive(async (punch: Punch) => {
    const { names } = punch
    const question = overwriteWarning(punch)
    if (question && !(await confirm(question, '确认', '取消', `重复${names.word}确认`))) return
    if (locate.busy.value) await during('获取位置中...', () => waitBriefly(locating, 3000))
    const { position } = punch
    const outcome = await during('loading...', () =>
      server.punch({ in_inout_flag: names.in_inout_flag, ...position, [names.sentPhotos]: punch.sent }),
    )
    // The server may have recorded a punch whose response was lost.
    if (outcome.is !== 'refused') {
      storage.set(names.lastTime, String(Date.now()))
      Object.assign(punch, { isKnown: outcome.is === 'accepted', wasSent: true })
    }
    const answer = await answerOrAlert(outcome, { prefer: 'errorMsgTxt' })
    if (!answer) return
    punch.status = String(rowOf(answer)?.checkResult ?? '')
    punch.place = position.in_gps_addr
    punch.mainID = newKeyOf(answer, 'mainID') ?? ''
    punch.recordDate = workDate.value
    if (punch.mainID || server.succeedsWithoutKey) punch.isDone = true
  })

  return { cards, workDate, open, locate, send }
}
