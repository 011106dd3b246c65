import { reactive, ref } from 'vue'
import { useAttachments, type Attachment, type FileStore } from '../../../attachments/attachments'
import { newKeyOf, rowOf, type Row } from '../../../core/api/answers'
import { day, today } from '../../../core/utils/dates'
import { answerOf } from '../../../core/api/apiClient'
import { once } from '../../../core/async/once'
import { getPosition } from '../../../core/position'
import type { Outcome } from '../../../core/api/transport'
import { usePage } from '../../../pages/pages'
import { confirm, during } from '../../../platform/dialogs'
import { storage } from '../../../platform/storage'

/** What the servers call the parts of a check-in, and which controls belong to it. */
const checkIn = {
  word: '签到',
  controls: { send: 'qiandaobtn', locate: 'sxqdgps', photo: 'qdpz' },
  /** The kind under which its photos are kept. */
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
  /** Where the phone keeps the time of the last one. */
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
  /** Between which times it is due. */
  due: '',
  isDone: false,
  /** What the server thinks of it. */
  status: '',
  /** Where it was made. */
  place: '',
  /** The record to which photos are added: that of a punch made on this page, or shortly before it was opened. */
  mainID: '' as string | number,
  /** What the server said of the day when the page was opened. */
  today: {} as Row,
  /** The new photos as they travel with the next punch. */
  sent: [] as readonly unknown[],
  /** The position that the next punch carries. */
  position: { in_gps_addr: '', in_jd: '' as number | '', in_wd: '' as number | '' },
})

export type Punch = ReturnType<typeof newPunch>

/** Who keeps the punches of an employee's day, and their photos. */
export interface PunchServer {
  /** Stands for an address that was not found. */
  noAddress: string
  /** Whether a punch counts although no record was named for it. */
  countsUnnamed: boolean
  /** For how many milliseconds a punch takes photos on a page that is opened anew. */
  photoTime: number
  today(): Promise<Outcome>
  punch(request: Row): Promise<Outcome>
  /** The photos of an earlier punch, as today's status tells of them. */
  photosIn(status: Row, names: Names): Attachment[]
  files(punch: Punch): FileStore
}

/** The day's check-in and check-out. */
export function usePunches(server: PunchServer) {
  const punches = reactive([newPunch(checkIn), newPunch(checkOut)])
  const page = usePage()
  const cards = punches.map((punch) => ({ punch, photos: useAttachments(page, server.files(punch)) }))
  const workDate = ref(today())
  /** Whether the page knows what was punched today. */
  const isKnown = ref(false)

  const locate = once(async (...located: Punch[]) => {
    const fix = await getPosition()
    if (!fix) return
    const { longitude: in_jd, latitude: in_wd } = fix.coords
    for (const punch of located) {
      punch.position = { in_gps_addr: fix.addresses || server.noAddress, in_jd, in_wd }
    }
  })

  /** The fix that began when the page was opened. */
  let locating = Promise.resolve()

  function show({ punch, photos }: (typeof cards)[number], status: Row, isNewDay: boolean) {
    const { names } = punch
    if (isNewDay) {
      Object.assign(punch, newPunch(names))
      photos.unsent.clear()
    }
    punch.today = status
    const text = (name: string) => String(status[name] ?? '')
    punch.due = text(names.due)
    punch.isDone = Boolean(status[names.isDone])
    punch.status = text(names.status)
    punch.place = punch.isDone ? text(names.address) : ''
    const isRecent = Date.now() - Number(storage.get(names.lastTime)) < server.photoTime
    if (punch.isDone && isRecent) punch.mainID ||= (status[names.mainID] as Punch['mainID'] | null) ?? ''
    photos.items.value = server.photosIn(status, names)
    void photos.load()
  }

  const open = once(async () => {
    const outcome = await during('loading...', server.today)
    const status = outcome.is === 'accepted' ? rowOf(outcome.answer) : undefined
    isKnown.value = status !== undefined
    if (!status) return
    const date = day(status.todayWorkDate) || today()
    for (const card of cards) show(card, status, date !== workDate.value)
    workDate.value = date
    locating = locate(...punches)
    await locating
  })

  /** What to ask before a punch that may replace another one. */
  function doubt({ isDone, names: { word } }: Punch): string | undefined {
    if (isDone) return `您已经进行了${word}，如果再次${word}，会更新考勤数据，请确认`
    if (!isKnown.value) return `今日考勤状态未确认，如果您已经${word}，再次${word}会更新考勤数据，请确认`
  }

  const send = once(async (punch: Punch) => {
    const { names } = punch
    const question = doubt(punch)
    if (question && !(await confirm(question, '确认', '取消', `重复${names.word}确认`))) return
    if (locate.busy.value) await during('获取位置中...', () => locating)
    const { position } = punch
    const outcome = await during('loading...', () =>
      server.punch({ in_inout_flag: names.in_inout_flag, ...position, [names.sentPhotos]: punch.sent }),
    )
    // The server may have taken a punch whose answer was lost.
    if (outcome.is !== 'refused') storage.set(names.lastTime, String(Date.now()))
    if (outcome.is === 'lost') isKnown.value = false
    const answer = await answerOf(outcome, { prefer: 'errorMsgTxt' })
    if (!answer) return
    punch.status = String(rowOf(answer)?.checkResult ?? '')
    punch.place = position.in_gps_addr
    punch.mainID = newKeyOf(answer, 'mainID') ?? ''
    if (punch.mainID || server.countsUnnamed) punch.isDone = true
  })

  return { cards, workDate, isKnown, open, locate, send }
}
