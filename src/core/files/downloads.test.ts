/*
 * Exercises two downloads-related paths against the simulated backend: posting a form to fetch a
 * file, and obtaining the token for the report server.
 */
import { expect, test } from 'vitest'
import { phone } from '../../../tests/harness'
import { shown } from '../../platform/dialogs'
import { apiClients } from '../api/apiClient'
import { setNewToken248 } from '../auth/logins'
import { downloadToken } from '../auth/tokenService'
import { NewDownLoadFile } from './downloads'

test('a file can be requested by form', async () => {
  const it = await phone()
  const [file] = it.backend.files.list()
  NewDownLoadFile(apiClients.views, file!, '1')
  // NewDownLoadFile returns before its download ends, so the toast has to be polled for.
  await expect.poll(() => shown.toast).toBe('下载成功')
  expect(it.bodies('file/downloadform')).toEqual([{ file_id: String(file!.file_id), save_type: '1' }])
})

test('the report server is not asked again with a password that it has refused', async () => {
  const it = await phone()
  const login = 'token/Tesbo/bbapi/b2/Employee/Login'
  it.setResponse(login, () => Response.json({ error: 'invalid_grant' }, { status: 400 }))
  // An expiry at the epoch is long past, so the stored token alone can't settle the first call.
  setNewToken248({ refresh_token: 'old', expiretime: String(new Date(0)) })
  // The awaits run one after the other, so the second call starts once the refusal is known.
  expect([await downloadToken(apiClients.views), await downloadToken(apiClients.views)]).toEqual([
    'old',
    'old',
  ])
  expect(it.bodies(login)).toHaveLength(1)
})
