import { expect, onTestFinished, test, vi } from 'vitest'
import { password } from '../../accounts'
import { createBackend, type Backend } from '../../index'
import { post, sheetLogin } from '../../testing'
import { dayText, inDays } from '../dates'
import type { Row } from '../tables'
import { add, addRow, removeRowByKey, update, type Module } from './module'

const address = 'http://office/office/first'

interface Login {
  access_token: string
  refresh_token: string
}

function askToken(backend: Backend, grant: Record<string, string>) {
  const body = new URLSearchParams({ client_id: 'phone', ...grant })
  return backend.fetch(new Request(`${address}/WebAPI/token`, { method: 'POST', body }))
}

/** An employee at the legacy server. */
async function employee(backend: Backend, username: string) {
  const answer = await askToken(backend, { grant_type: 'password', username, password })
  const { access_token }: Login = await answer.json()
  const ask = async (member: string, body: unknown) =>
    (await backend.fetch(post(`first/WebAPI/api/${member}`, body, access_token))).json()
  const get = (path: string) =>
    backend.fetch(new Request(`${address}${path}`, { headers: { Authorization: `bearer ${access_token}` } }))
  return { ask, get, refusal: async (member: string, body: unknown) => (await ask(member, body)).errorMsgTxt }
}

type Employee = Awaited<ReturnType<typeof employee>>

const header = {
  in_sp_id: 0,
  in_sp_caption: '测试申请',
  in_sp_man: '',
  in_arch_code: 'DA04',
  in_arch_name: '人事档案室',
  in_file_no: '1',
  in_makeman_id: 1,
  in_makeman_name: '陈晓雯',
  in_office_no: 1,
  in_office_code: '1',
  in_office_name: '浙江省区',
  in_dep_station_id: 1,
  in_dep_station_name: '杭州销售代表',
  applyTime: dayText(inDays(0)),
  isNew: true,
}

const leave = { ...header, buzPKID: 0, rest_lx: '病假', rest_day_num: 1 }
const leaveType = 'QEL_TESBO_HR_XJSQ'

interface Place {
  appID: number
  appVersion: string
  condition: string
}

/** A saved request of a flow type. */
interface Saved {
  appTID: string
  buzPKID: number
  in_sp_id: number
}

const saveLeave = async ({ ask }: Employee): Promise<Saved> => ({
  appTID: leaveType,
  ...(await ask('xjsq/addMainInfo', leave)).executedModel,
})

/** Where the request stands, as its form reads it. */
async function open(
  { ask }: Employee,
  appID: number,
  appTID = leaveType,
): Promise<Place & Record<string, unknown>> {
  const answer = appID
    ? await ask('WorkFlow/GetWFDetailInfoNew', { appID })
    : await ask('WorkFlow/getWokFlowStartInfo', { appTID })
  return { ...answer, appID, appVersion: answer.flowVersion }
}

/** Sends the request on as its form does: to the named person, at the step that offers them. */
async function deal(
  who: Employee,
  appID: number,
  buttonId: number,
  { appTID, buzPKID, in_sp_id }: Saved,
  name = '',
  distributeUsers: object[] = [],
) {
  const { appVersion, condition } = await open(who, appID, appTID)
  const isNewFlag = Number(appID > 0)
  const { wfNextStepList = [] } = await who.ask('WorkFlow/GetWFStepInfo', {
    ButtonType: buttonId,
    appID,
    appTID,
    appVersion,
    businessId: '',
    condition,
    isNewFlag,
  })
  interface Candidate {
    nextStepID: number
    acceptUserInfo: { appFieldValue: string }[]
  }
  const people = ({ acceptUserInfo }: Candidate) =>
    acceptUserInfo.filter(({ appFieldValue }) => appFieldValue === name)
  const step = (wfNextStepList as Candidate[]).find((step) => people(step).length)
  const choice = {
    acceptUserInfo: step ? people(step) : null,
    callFlag: 1,
    isMulti: null,
    nextStepID: step?.nextStepID ?? '',
    nextStepName: null,
    smsFlag: 0,
    transactMode: 0,
    mes: null,
    success: 1,
  }
  const button = {
    appFlag: '2',
    appID,
    appIdea: `意见${buttonId}`,
    appTID,
    appTitle: '测试申请',
    businessData: null,
    buttonId,
    buttonValue: '',
    callCheckFlag: 0,
    callUsers: {
      stepUser: [{ acceptUserInfo: [], nextStepID: '', nextStepName: null }],
      mes: null,
      success: 1,
    },
    copyFlag: 0,
    distributeUsers,
    isJump: '',
    isNewFlag,
    isOrder: '',
    maxCount: '',
    mes: null,
    nextStepList: { mes: null, success: 1, wfNextStepList: [choice] },
    promptContent: '',
    smsTransactFlag: 0,
    success: 1,
    version: appVersion,
  }
  const request = { oaSPYJ: 'true', oaSPID: in_sp_id, appOId: buzPKID, appOValue: 0, button }
  return who.ask('WorkFlow/WorkFlowDeal', request)
}

async function todos({ ask }: Employee, page: object = {}) {
  const request = { count: 10, flag: 1, key: '', lastTime: '', setload: 0, ...page }
  return (await ask('WorkFlow/getMyWFList', request)).wfList
}

test('a request goes back once and through two approvers to its readers', async () => {
  const backend = createBackend()
  const applicant = await employee(backend, 'A001')
  const manager = await employee(backend, 'A002')
  const clerk = await employee(backend, 'A007')
  const saved = await saveLeave(applicant)
  expect(await deal(applicant, 0, 6, saved, '李静')).toMatchObject({
    success: false,
    mes: '请选择流程步骤！',
  })
  expect(await deal(applicant, 0, 6, saved, '王建国')).toEqual({ success: true })
  expect(await deal(applicant, 0, 6, saved, '王建国')).toMatchObject({ mes: '申请已经送出，请从待办中办理' })

  const [todo] = await todos(manager)
  expect(todo).toMatchObject({
    appOID: saved.buzPKID,
    appTID: leaveType,
    appTitle: '测试申请',
    canEditPage: false,
  })
  const { appID } = todo
  expect((await open(manager, appID)).appButton).toEqual([{ buttonId: 6 }, { buttonId: 5 }])
  expect((await open(applicant, appID)).appButton).toEqual([])
  expect((await deal(applicant, appID, 6, saved, '李静')).mes).toBe('流程现在由王建国办理，您不能办理')
  expect((await deal(manager, appID, 9, saved)).mes).toContain('还没有到最后一步')
  expect(await deal(manager, appID, 5, saved, '陈晓雯')).toEqual({ success: true })

  expect(await todos(applicant)).toMatchObject([{ appID, canEditPage: true }])
  expect(await deal(applicant, appID, 6, saved, '王建国')).toEqual({ success: true })
  expect(await deal(manager, appID, 6, saved, '李静')).toEqual({ success: true })
  const { executedModel: reader } = await (await manager.get('/WebAPI/api/Common/GetMyInfo')).json()
  const readers = [{ appFieldName: reader.userID, appFieldType: null, appFieldValue: reader.userChnName }]
  expect(await deal(clerk, appID, 9, saved, '', readers)).toEqual({ success: true })

  const waiting = { CurrentPage: 1, Obj_Title: '', PageSize: 10, lastTime: '', setload: -1 }
  expect(await manager.ask('WorkFlow/GetWaitReadInfos', waiting)).toMatchObject({
    status: true,
    waitList: [{ appId: appID, appO_Id: saved.buzPKID, obj_Title: '测试申请', userName: '陈晓雯' }],
  })
  const { wfDealtList, appButton } = await open(applicant, appID)
  expect(appButton).toEqual([])
  expect(wfDealtList).toMatchObject(
    [
      ['陈晓雯', '1'],
      ['王建国', '5'],
      ['陈晓雯', '1'],
      ['王建国', '1'],
      ['李静', '1'],
    ].map(([appDuserName, appIdeaFlag]) => ({ appDuserName, appIdeaFlag })),
  )
  const log = await applicant.ask('UOL/GetBuzDataLog', { BuzMainID: saved.buzPKID, BuzTypeID: leaveType })
  expect(log.executedModel).toHaveLength(6)
  expect(log.executedModel[2].loggingMsg).toMatch(/王建国 退回（申请人）$/)
  const chart = await applicant.ask('WorkFlow/GetFlowSvgNodeStr', { App_ID: appID, AppTID: leaveType })
  const svg = new DOMParser().parseFromString(chart, 'image/svg+xml')
  expect([...svg.querySelectorAll('text')].map(({ textContent }) => textContent)).toContain('人事审批')
})

test('an item of the to-do list is never skipped between two pages', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const backend = createBackend()
  const applicant = await employee(backend, 'A001')
  const manager = await employee(backend, 'A002')
  for (const seconds of [0, 0, 1]) {
    vi.setSystemTime(Date.now() + seconds * 1000)
    await deal(applicant, 0, 6, await saveLeave(applicant), '王建国')
  }
  const [newest, ...others] = await todos(manager, { count: 1 })
  expect(others).toEqual([])
  const older = await todos(manager, { count: 1, lastTime: newest.originalTime, setload: 1 })
  expect(older).toHaveLength(2)
  expect(await todos(manager, { lastTime: older[0].originalTime, setload: 1 })).toEqual([])
})

test('a login ends, is renewed, and stays apart from that of the page sets', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const backend = createBackend()
  const statusOf = async (token: string) =>
    (await backend.fetch(post('first/WebAPI/api/Common/GetArchInfo', {}, token))).status
  const renew = (refresh_token: string) => askToken(backend, { grant_type: 'refresh_token', refresh_token })
  const wrong = await askToken(backend, { grant_type: 'password', username: 'A001', password: 'x' })
  expect([wrong.status, await wrong.json()]).toEqual([400, { error_description: '工号或密码错误!' }])

  const sheet: Login = (await (await backend.fetch(sheetLogin('A001'))).json()).executedModel
  expect(await statusOf(sheet.access_token)).toBe(401)
  expect((await renew(sheet.refresh_token)).status).toBe(400)
  const login = await (await askToken(backend, { grant_type: 'password', username: 'A001', password })).json()
  expect(await statusOf(login.access_token)).toBe(200)
  vi.setSystemTime(Date.parse(login['.expires']))
  expect(await statusOf(login.access_token)).toBe(401)
  expect(await statusOf((await (await renew(login.refresh_token)).json()).access_token)).toBe(200)
  expect((await renew(login.access_token)).status).toBe(400)
})

test('a controller refuses what no page may send', async () => {
  const backend = createBackend()
  const { ask, refusal, get } = await employee(backend, 'A001')
  const { executedModel: keys } = await ask('xjsq/addMainInfo', leave)
  const { in_sp_caption: _, ...headless } = leave
  const cases: [string, object, string][] = [
    ['xjsq/addMainInfo', headless, 'dataModel 缺少 in_sp_caption'],
    ['xjsq/addMainInfo', { ...leave, rows: [] }, 'dataModel 的字段 rows 不是单个值'],
    ['xjsq/addMainInfo', { ...leave, ...keys }, '休假申请已经保存，不能再次新增'],
    ['xjsq/updateMainInfo', leave, '请先保存基本信息！'],
    ['xjsq/getdetail', { buzPKID: 0 }, '请先保存基本信息！'],
    ['xjsq/getdetail', { buzPKID: 7 }, '表 first_xjsq 没有 buzPKID 为 7 的记录'],
    ['xjsq/getdetail', { oa_hr_out_id: 7 }, '请求不应有字段 oa_hr_out_id'],
    ['xjsq/deleteMainInfo', {}, '没有此服务：POST /office/first/WebAPI/api/xjsq/deleteMainInfo'],
    ['WorkFlow/getWokFlowStartInfo', { appTID: 'QEL' }, '没有流程类型“QEL”'],
  ]
  for (const [member, body, message] of cases) expect(await refusal(member, body)).toBe(message)
  expect((await get('/WebAPI/api/xjsq/getdetail')).status).toBe(404)

  await ask('xjsq/updateMainInfo', { ...leave, ...keys, rest_lx: '年假', approvestatus: 6 })
  const { executedModel: record } = await ask('xjsq/getdetail', { buzPKID: keys.buzPKID })
  expect(record).toMatchObject({ ...keys, rest_lx: '年假', in_sp_caption: '测试申请' })
  expect(record).not.toHaveProperty('approvestatus')

  const outing = { ...header, oa_hr_out_id: 0, out_area: '绍兴' }
  const { executedModel: others } = await ask('wcsq/addMainInfo', outing)
  expect(others).toEqual({
    oa_hr_out_id: others.buzPKID,
    buzPKID: expect.any(Number),
    in_sp_id: keys.in_sp_id + 1,
  })
})

test('a reimbursement gets the lines of its fee application, keeps payments and claims the money once', async () => {
  const applicant = await employee(createBackend(), 'A001')
  const { ask, refusal } = applicant
  const applications = async () =>
    (await ask('Common/GetLCList', { workflowType: '费用申请', workflowStatus: 2 })).executedModel
  const [{ buzPKID: oa_fee_apply_id }, ...others] = await applications()
  expect(others).toHaveLength(1)
  const claim = { ...header, buzPKID: '', oa_fee_apply_id, deduct_je: '', use_memo: '' }
  expect(await refusal('finance/UpdateZFInfo', claim)).toBe('请先保存基本信息！')
  expect(await refusal('finance/AddFYBX', { ...claim, oa_fee_apply_id: 1 })).toContain('相关流程不是您已审批')
  const { executedModel: keys } = await ask('finance/AddFYBX', claim)
  const { buzPKID } = keys

  const [line, other] = (await ask('finance/GetFYBXDetails', { oa_fee_apply_id })).executedModel
  expect(line).toMatchObject({ km_name: '陈列费', apply_fee: 3000, sp_wipe_je: 3000 })
  await ask('finance/FYBXDetailsEdit', { ...line, apply_wipe_je: 2800 })
  const payment = { oa_fee_wipe_id: buzPKID, oa_fee_wipe_pay_id: '', pay_je: 2800 }
  expect(await refusal('finance/AddZFDetails', { ...payment, oa_fee_wipe_id: '' })).toBe('请先保存基本信息！')
  const { executedModel: kept } = await ask('finance/AddZFDetails', payment)
  const { executedModel: dropped } = await ask('finance/AddZFDetails', payment)
  await ask('finance/UpdateZFDetails', { ...payment, ...kept, pay_je: 2700 })
  await ask('finance/DelZFDetails', { oa_fee_wipe_id: buzPKID, ...dropped })
  await ask('finance/UpdateZFInfo', { ...claim, buzPKID, deduct_je: 100, in_sp_caption: '改' })

  const { executedModel: loaded } = await ask('finance/getfybxinfo', { buzPKID })
  expect(loaded).toMatchObject({ in_sp_caption: '测试申请', deduct_je: 100 })
  expect(loaded.baoxiaolist).toEqual([{ ...line, apply_wipe_je: 2800 }, other])
  expect(loaded.zfmxlist).toEqual([{ ...payment, ...kept, pay_je: 2700 }])

  const { executedModel: second } = await ask('finance/AddFYBX', claim)
  const appTID = 'QEL_TESBO_FEE_FYBX'
  expect(await deal(applicant, 0, 6, { appTID, ...keys }, '王建国')).toEqual({ success: true })
  expect(await applications()).toEqual(others)
  expect((await deal(applicant, 0, 6, { appTID, ...second }, '王建国')).mes).toBe('相关的费用申请已经报销')
})

test('an attendance appeal lists what was amiss in its period, each with its reason', async () => {
  const { ask } = await employee(createBackend(), 'A001')
  const period = { SSKSSJ: dayText(inDays(-30)), SSJSSJ: dayText(inDays(-1)) }
  const { executedModel } = await ask('hr/AddKQSS', { ...header, buzPKID: '', ...period })
  const rows = async () => (await ask('hr/GetKQSSListByID', { kqssid: executedModel.buzPKID })).executedModel
  const [first] = await rows()
  await ask('hr/UpdateKQSSMX', { oa_work_inout_id: first.oa_work_inout_id, report_memo: '忘记签到' })
  const punches: Record<string, string>[] = await rows()
  expect(punches[0]).toEqual({ ...first, report_memo: '忘记签到' })
  const isFine = ({ checkInStatus, checkOutStatus }: (typeof punches)[number]) =>
    checkInStatus === '正常' && checkOutStatus === '正常'
  expect(punches.some(isFine)).toBe(false)
})

test('an uploaded file gets its owner, is listed, downloaded and deleted', async () => {
  const backend = createBackend()
  const { ask, get, refusal } = await employee(backend, 'A001')
  const { executedModel: me } = await (await get('/WebAPI/api/Common/GetMyInfo')).json()
  const form = new FormData()
  form.append('client', 'kuv')
  form.append('uid', String(me.userID))
  const upload = () =>
    backend.fetch(new Request(`${address}/WebAPI/api/Common/UploadFile`, { method: 'POST', body: form }))
  expect((await upload()).status).toBe(400)
  form.append('uploadkey', new File(['photo'], '照片.jpg'))
  const { filename, realfileName } = await (await upload()).json()
  const record = {
    File_Name: filename,
    Form_Type: '休假申请',
    File_Realname: realfileName,
    File_ClientType: 2,
  }
  expect(await refusal('Common/AddFile', { ...record, Form_ID: 0 })).toBe('请先保存基本信息！')
  await ask('Common/AddFile', { ...record, Form_ID: 9 })
  const listed = async () =>
    (await ask('Common/GetFileInfoList', { Form_ID: 9, Form_Type: '休假申请' })).executedModel
  const [file] = await listed()
  expect(file).toMatchObject({ file_Realname: '照片.jpg', file_ClientType: 2 })
  const download = await get(`/webapi/api/Common/MDownload?fileid=${file.file_ID}`)
  expect(await download.text()).toBe('photo')
  await ask('SendGoods/DelFileInfo', { file_id: file.file_ID })
  expect(await listed()).toEqual([])
})

test('modules that share a controller and a table keep their own requests; a row goes by its key alone', async () => {
  const lines = { table: 'shared_dtl', key: 'line_id', parent: 'buzPKID' }
  const module = (kind: string): Module => ({
    controller: 'shared',
    title: kind,
    appTID: kind,
    table: 'shared',
    key: 'buzPKID',
    owns: (record) => record.kind === kind,
    actions: { add, update, addRow: addRow(lines), removeRow: removeRowByKey(lines) },
  })
  const backend = createBackend({ modules: [module('甲'), module('乙')] })
  const { ask, refusal } = await employee(backend, 'A001')
  expect(await refusal('shared/add', { ...header, buzPKID: 0, kind: '丙' })).toContain('没有这种申请')
  const { buzPKID } = (await ask('shared/add', { ...header, buzPKID: 0, kind: '乙' })).executedModel
  expect(await refusal('shared/update', { ...header, buzPKID })).toBe('')
  const { wfList } = await ask('WorkFlow/getMyWFList', {
    count: 10,
    flag: 0,
    key: '测试',
    lastTime: '',
    setload: 0,
  })
  expect(wfList.map(({ appTID }: Row) => appTID)).toEqual(['乙'])
  const line = (await ask('shared/addRow', { buzPKID })).executedModel
  expect(await refusal('shared/removeRow', line)).toBe('')
  expect(backend.tables.rows('shared_dtl')).toEqual([])
})
