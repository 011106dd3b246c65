/*
 * Turns account names and passwords, or a refresh token, into session records. The endpoints all
 * end in `sessions.signIn` or `sessions.renew` and differ in the fields they expect and in how
 * they wrap the record, because each kind of client reads it from another place.
 */
import { Hono } from 'hono'
import { accepted, refuse } from '../responses'
import { object, text } from '../schema'
import { readBody } from '../service'
import type { Sessions } from '../sessions'

const sheetLogin = object({
  UserName: text,
  Password: text,
  UUID: text,
  AppVersion: text,
  AppType: text,
  J: text,
  W: text,
  H: text,
})

const login = object({ UserName: text, Password: text, ClientId: text, ClientSecret: text, Scope: text })

const renewal = object({ refresh_token: text, clientId: text, clientSecret: text })

/** The login and token renewal endpoints, which need no token. */
export function logins(sessions: Sessions): Hono {
  const app = new Hono()

  app.post('/login/sheet', async (context) => {
    const { UserName, Password } = sheetLogin(await readBody(context), '请求')
    // Here the record is found only inside the wrapper made by `accepted`.
    return context.json(accepted(sessions.signIn(UserName, Password)))
  })

  // One login page reads the record itself, another takes it from `executedModel`.
  app.post('/login', async (context) => {
    const { UserName, Password } = login(await readBody(context), '请求')
    const record = sessions.signIn(UserName, Password)
    // The wrapper is spread last, so its fields win over fields of the same name in the record.
    return context.json({ success: true, ...record, ...accepted(record) })
  })

  app.post('/token/Tesbo/buzapi/b1/Account/RefreshToken', async (context) => {
    const { refresh_token } = renewal(await readBody(context), '请求')
    // The renewed tokens lie at the top level, next to `success`.
    return context.json({ success: true, ...sessions.renew(refresh_token) })
  })

  // The report server's password grant comes as a form.
  app.on('POST', ['/token/Tesbo/bbapi/b2/Employee/Login', '/token/bbapi248/token'], async (context) => {
    const form = await context.req.parseBody()
    // The grant type must be exactly `password`, and an empty client id or secret counts as
    // missing.
    if (form.grant_type !== 'password' || !form.client_id || !form.client_secret) refuse('授权请求不完整')
    return context.json(sessions.signIn(String(form.username), String(form.password)))
  })

  return app
}
