/*
 * Lets signed-in users set or change their password and gives out the paths of two outside
 * platforms. The password can be reached through a server function, a service and a legacy
 * service, which all end in `sessions` with the caller as the person concerned. The first two take
 * a name and refuse one that isn't the caller's; the legacy one takes no name.
 */
import { serverFunction } from '../server/functions/function'
import { modelService } from '../server/legacy/call'
import { refuse } from '../server/responses'
import { nothing, object, parse, text } from '../server/schema'
import { service } from '../server/service'
import type { Subject } from '../server/subject'

/**
 * Each lookahead searches from the start, so the order of the characters is free. Abcdef1! passes
 * with exactly eight; abcdef1! fails for want of a capital.
 */
const passwordRule = /^(?=.*\d)(?=.*[a-z])(?=.*[A-Z])(?=.*[@$#!]).{8,}$/

const plugin = object({ DLLName: text, TypeName: text, ExecMethodName: text, ExecParms: text, DicName: text })
const visitor = object({ account: text, ismobile: text })

/** The user's password, and single sign-on to the firm's other platforms. */
export default {
  functions: {
    /** Returns 0 for a password that breaks the rule. */
    pro_employee_password_init1: serverFunction(
      { in_employee_no: 'varchar', in_password: 'varchar' },
      ({ in_employee_no, in_password }, { user, sessions }) => {
        // Someone else's number is refused as an error before the rule is tried, whereas a
        // password that breaks the rule gets an ordinary answer.
        if (in_employee_no !== user.employee_no) refuse('只能修改自己的密码')
        if (!passwordRule.test(in_password)) return { out_result: 0 }
        sessions.setPassword(user, in_password)
        return { out_result: 1 }
      },
    ),
  },
  services: {
    'user/password': service(
      object({ userName: text, newPassword: text, oldPassword: text }),
      ({ userName, newPassword, oldPassword }, { user, sessions }) => {
        if (userName !== user.employee_no) refuse('只能修改自己的密码')
        sessions.changePassword(user, oldPassword, newPassword)
      },
    ),
    'plugin/run': service(plugin, ({ DLLName, ExecParms }) => {
      if (DLLName !== 'ZEU.LoginGAT.dll') refuse(`没有插件 ${DLLName}`)
      // ExecParms is text inside the request, so it needs a parse and a shape of its own.
      const { account } = visitor(parse(ExecParms, 'ExecParms'), 'ExecParms')
      return `/office/platform/员工福利平台?account=${account}`
    }),
    'plugin/drive': service(
      nothing,
      (_, { user }) => `/office/platform/沐栩川云盘?account=${user.employee_no}`,
    ),
  },
  legacyServices: {
    'Common/UpdateMyPassword': modelService(
      object({ OldPwd: text, PasswordConfirmed: text, password: text }),
      ({ OldPwd, PasswordConfirmed, password }, { sessions, user }) => {
        // Checked first, so that a mismatch never reaches the sessions.
        if (password !== PasswordConfirmed) refuse('两次输入新密码不一致！')
        sessions.changePassword(user, OldPwd, password)
      },
    ),
  },
} satisfies Subject
