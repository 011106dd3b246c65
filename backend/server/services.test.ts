/*
 * Drives the backend from outside. The tests build their own backend with `createBackend` and send
 * it requests, either as raw `Request` objects or through the helper `employee`, which signs in
 * and gives `ask` for answers and `refusal` for refusal messages. Its optional last argument
 * chooses the page set, and several tests compare `views_wf2` with the default because the two
 * answer and refuse differently. Where the tables themselves are the subject, rows are put in or
 * read directly through `backend.tables`.
 */
import { expect, test, vi } from 'vitest'
import type shipped from '../../public/settings.json'
import { createBackend } from '../index'
import { employee, post, sheetLogin } from '../testing'

/** Addresses that others are built on. */
const bases = new Set([
  'basewfapi',
  'token_base_url',
  'default_serverurl',
  'report_base_url',
  'odscfg_baseWfurl',
  'odscfg_bbaseurl',
])
/**
 * These are requested by GET and the rest by POST. The method matters because Hono answers 404
 * when a path is registered for another method only.
 */
const downloads = new Set(['xunhudownloadurl', 'download_mobile_url', 'pdfviewer_by_GetJpg_url'])

test('every configured address is served', async () => {
  const backend = createBackend()
  const settings: typeof shipped = await (await fetch('/settings.json')).json()
  const urls = Object.values(settings).flatMap((section) => Object.entries(section))
  // The section names are dropped and only the setting's own name is kept, to look it up in the
  // two sets and to label a failure.
  for (const [name, url] of urls) {
    if (!String(url).startsWith('/office/') || bases.has(name)) continue
    const method = downloads.has(name) ? 'GET' : 'POST'
    // The request has neither token nor body, so a 401 or a refusal still passes. Only 404 shows
    // that no route took the address.
    const { status } = await backend.fetch(new Request(`http://office${url}`, { method }))
    expect(status, name).not.toBe(404)
  }
})

test('a login ends, and its refresh token opens files and gives a new login', async () => {
  // Only `Date` is faked, so promises and timers run as usual while the test moves the clock by
  // hand.
  vi.useFakeTimers({ toFake: ['Date'] })
  const backend = createBackend()
  // Gives the parsed body on success and the bare status number otherwise, so that a 401 can be
  // compared directly.
  const ask = async (request: Request) => {
    const response = await backend.fetch(request)
    return response.ok ? response.json() : response.status
  }
  // A wrong password is an ordinary answer with `isSucceed: false`. An HTTP error would reach this
  // line as a number.
  expect(await ask(sheetLogin('A001', 'wrong'))).toMatchObject({
    isSucceed: false,
    errorMsg: '工号或密码错误!',
  })
  const { access_token, refresh_token, expires_in } = (await ask(sheetLogin('A001'))).executedModel
  const userInfo = (token: string) => ask(post('views_wf2/user/info', null, token))
  expect(await userInfo(access_token)).toMatchObject({ executedModel: { employeeNO: 'A001' } })
  // The two tokens are not interchangeable: a refresh token is refused as a bearer token even
  // while it is fresh.
  expect(await userInfo(refresh_token)).toBe(401)
  // `expires_in` is in seconds and the clock in milliseconds, so 60 would move it by 60000. The
  // faked date stands still in between, which makes this the exact moment of expiry, when the
  // token must already be refused.
  vi.setSystemTime(Date.now() + expires_in * 1000)
  expect(await userInfo(access_token)).toBe(401)
  const renewal = { refresh_token, clientId: 'id', clientSecret: 'secret' }
  // The renewal happens after the access token has expired, so the refresh token has to outlive
  // it. The new token is at the top level here, not under `executedModel`.
  const renewed = await ask(post('views/token/Tesbo/buzapi/b1/Account/RefreshToken', renewal))
  expect(await userInfo(renewed.access_token)).toMatchObject({ isSucceed: true })
  vi.useRealTimers()
})

// The rows a, b, c and d hold 1, 2, 3 and 11. `Contains` 1 matches the digits of 1 and 11, while
// `>=` 3 must compare numbers, since as text 11 sorts before 3 and d would be lost. A trailing
// comma in an `IN` list adds nothing, and an empty list matches no row.
test.each([
  ['=', '2', ['b']],
  ['<>', 2, ['a', 'c', 'd']],
  ['IN', '1,3,', ['a', 'c']],
  ['in', '', []],
  ['Contains', '1', ['a', 'd']],
  ['>=', '3', ['c', 'd']],
  ['<=', 2, ['a', 'b']],
])('rows are chosen by %s %s', async (OP, Value, names) => {
  const backend = createBackend()
  ;['a', 'b', 'c', 'd'].forEach((name, at) =>
    backend.tables.rows('t').push({ name, n: [1, 2, 3, 11][at] ?? 0 }),
  )
  const { ask } = await employee(backend, 'A001')
  // `tablename` is deliberately not spelled as in the schema, `TableName`; the request must be
  // understood all the same.
  const request = { tablename: 't', SQLQueryFields: [{ FieldName: 'n', OP, Value, FieldType: 'integer' }] }
  expect(await ask('record/list', request)).toEqual(names.map((name) => expect.objectContaining({ name })))
})

test('a new row has the columns of the others, which a picker may read', () => {
  const { tables } = createBackend()
  tables.insert('d', 'd_id', { name: 'a', memo: 'x' })
  // `memo` is known only from the first row, and the second must still have it, as null.
  expect(tables.insert('d', 'd_id', { name: 'b' })).toMatchObject({ name: 'b', memo: null })
})

test('a new row gets its key, given back in the shape of the page set, and is changed and deleted by it', async () => {
  const backend = createBackend()
  // The record brings `d_id` 0, which must give way to the key that the table assigns.
  const newRow = { BuzData: [{ TableName: 'd', PKFieldName: 'd_id', BuzJSON: '{"d_id":0,"memo":"x"}' }] }
  const first = await employee(backend, 'A001')
  const second = await employee(backend, 'A001', 'views_wf2')
  const { BuzData } = await first.ask<{ BuzData: [{ d_id: number }] }>('record/add', newRow)
  // The default page set got the saved rows back, whereas `views_wf2` gets the bare key, which can
  // be used as `BuzPKID` at once.
  const key = { TableName: 'd', PKFieldName: 'd_id', BuzPKID: await second.ask('record/add', newRow) }
  // Both logins write to the same table, so the keys follow on from each other.
  expect(key.BuzPKID).toBe(BuzData[0].d_id + 1)
  await second.ask('record/update', { ...key, BuzJSON: '{"memo":"y"}' })
  expect(await first.ask('record/single', key)).toMatchObject({ memo: 'y', employee_id: expect.any(Number) })
  await second.ask('record/delete', key)
  // The first row keeps its `memo` of x, which shows that the update and the deletion touched only
  // the row with the given key.
  expect(backend.tables.rows('d')).toEqual([expect.objectContaining({ memo: 'x' })])
  expect(await second.refusal('record/delete', { ...key, BuzPKID: 0 })).toBe('d 的 d_id 没有值')
})

/**
 * The parameter's name stands under the key `getclassinfo` here and under `FieldName` in the
 * `GetMySumKHNum` call; the expected messages quote it in both cases.
 */
const classes = (name: string, DBType: string, FuncName = 'getclassinfo') => ({
  FuncName,
  FucParms: [{ getclassinfo: name, DBType, FieldValue: 'OA|RESTLX' }],
})

test('a function is refused with what is wrong about the call', async () => {
  const backend = createBackend()
  const first = await employee(backend, 'A001')
  const second = await employee(backend, 'A001', 'views_wf2')
  // The default page set knows the type `text`, which the first refusal below denies to
  // `views_wf2`.
  expect(await first.ask('function/list', classes('in_flag', 'text'))).toContainEqual(
    expect.objectContaining({ class_name: '病假' }),
  )
  const refusals = [
    [classes('in_flag', 'text'), '参数 in_flag 的类型“text”在此页面集中不存在'],
    [classes('in_flag', 'date'), '参数 in_flag 的类型应为 varchar，收到 date'],
    ...['2.5', '5.'].map((FieldValue) => [
      {
        FuncName: 'GetMySumKHNum',
        FucParms: [{ FieldName: 'in_dep_station_id', DBType: 'int', FieldValue }],
      },
      '参数 in_dep_station_id 应为整数',
    ]),
    [classes('flag', 'varchar'), '函数 getclassinfo 的参数应依次为（in_flag），收到（flag）'],
    [classes('in_flag', 'varchar', 'getclass'), '此接口没有函数 getclass'],
    [{ FuncName: 'getclassinfo', FuncParms: [] }, '请求不应有字段 FuncParms'],
  ]
  for (const [call, message] of refusals) expect(await second.refusal('function/list', call)).toBe(message)
})

test('an uploaded file is listed by its owner, downloaded whole and deleted', async () => {
  const backend = createBackend()
  const { ask } = await employee(backend, 'A001', 'views_wf2')
  // Downloads are authorised by a refresh token, so one is taken from a separate login.
  const { refresh_token } = (await (await backend.fetch(sheetLogin('A001'))).json()).executedModel
  const form = new FormData()
  const parts = {
    save_type: '1',
    form_type: '外出申请',
    form_id: '7',
    file_clienttype: '2',
    is_watermark: 'false',
  }
  for (const [name, value] of Object.entries(parts)) form.append(name, value)
  form.append('is_thumbnail', 'false')
  // Reads `form` at each call, so parts appended after the first, refused upload are in the second
  // one.
  const upload = async () => {
    const request = new Request('http://office/office/views/file/upload', { method: 'POST', body: form })
    return (await backend.fetch(request)).json()
  }
  expect(await upload()).toMatchObject({ success: false, msg: '上传缺少 file_name' })
  form.append('file_name', '照片.jpg')
  form.append('uploadkey', new File([new Uint8Array([0, 200, 255])], '照片.jpg', { type: 'image/jpeg' }))
  const { fileId } = await upload()
  const listed = [expect.objectContaining({ file_id: fileId, file_realname: '照片.jpg' })]
  expect(await ask('file/list', { form_id: 7, form_type: '外出申请' })).toEqual(listed)
  // The same owner is asked for in camel case with a text id, and above in snake case with a
  // number.
  expect(await ask('file/list', { formId: '7', formType: '外出申请' })).toEqual(listed)
  const download = (token: string) =>
    backend.fetch(
      new Request(`http://office/office/views/file/download?DownloadToken=${token}&file_id=${fileId}`),
    )
  expect((await download('none')).status).toBe(401)
  // The bytes 200 and 255 are not valid UTF-8 here, so content that passed through text on its way
  // would come back changed.
  expect(new Uint8Array(await (await download(refresh_token)).arrayBuffer())).toEqual(
    new Uint8Array([0, 200, 255]),
  )
  await ask('file/delete', { fileId })
  expect((await download(refresh_token)).status).toBe(404)
})

test('the chart of a request is a picture that a browser shows', async () => {
  const { ask } = await employee(createBackend(), 'A001')
  const chart = new Image()
  // An empty `instanceid` counts as none, so the chart is that of flow version 101 without a
  // running request.
  chart.src = `data:image/png;base64,${await ask('flow/chart', { instanceid: '', flow_versionid: '101' })}`
  // `decode` rejects when the data is not an image, so a broken PNG fails here, before its size is
  // compared.
  await chart.decode()
  expect([chart.width, chart.height]).toEqual([720, 504])
})
