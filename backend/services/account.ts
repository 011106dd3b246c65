/*
 * Serves a signed-in user's password change and gives out the paths of two outside platforms.
 * Every service pairs the shape of its request with a handler that also receives the caller's user
 * and sessions, while `platforms` renders a placeholder page with the name it finds in the route.
 */
import type { Context } from 'hono'
import { html } from 'hono/html'
import { refuse } from '../answer'
import { service, type Service } from '../service'
import { nothing, object, parse, text } from '../shape'

const plugin = object({ DLLName: text, TypeName: text, ExecMethodName: text, ExecParms: text, DicName: text })
/**
 * ismobile is declared as part of the message, though only account goes into the path.
 */
const visitor = object({ account: text, ismobile: text })

/** The user's password, and the ways to the firm's other platforms. */
export const accountServices: Record<string, Service> = {
  'user/password': service(
    object({ userName: text, newPassword: text, oldPassword: text }),
    ({ userName, newPassword, oldPassword }, { user, sessions }) => {
      if (userName !== user.employee_no) refuse('只能修改自己的密码')
      sessions.changePassword(user, oldPassword, newPassword)
    },
  ),
  'plugin/run': service(plugin, ({ DLLName, ExecParms }) => {
    if (DLLName !== 'ZEU.LoginGAT.dll') refuse(`没有插件 ${DLLName}`)
    // ExecParms is text that holds a second record, so it is parsed and checked against a shape of
    // its own before account is read.
    const { account } = visitor(parse(ExecParms, 'ExecParms'), 'ExecParms')
    return `/office/platform/员工福利平台?account=${account}`
  }),
  'plugin/drive': service(
    nothing,
    (_, { user }) => `/office/platform/沐栩川云盘?account=${user.employee_no}`,
  ),
}

/** A page in place of a platform that lies outside. */
export const platforms = (context: Context) =>
  context.html(
    html`<!doctype html>
      <meta name="viewport" content="width=device-width" />
      <h1>${context.req.param('name')}</h1>`,
  )
