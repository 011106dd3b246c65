import { refuse } from '../answer'
import { serverFunction, type ServerFunction } from './function'

const passwordRule = /^(?=.*\d)(?=.*[a-z])(?=.*[A-Z])(?=.*[@$#!]).{8,}$/

/** The bonus schemes of posts; 0 stands for none. */
const bonusSchemes: Record<string, number> = { 销售代表: 1, 大区经理: 6 }

/** What users change and see of their own accounts. */
export const accountFunctions: Record<string, ServerFunction> = {
  /** Answers 0 for a password that breaks the rule. */
  pro_employee_password_init1: serverFunction(
    { in_employee_no: 'varchar', in_password: 'varchar' },
    ({ in_employee_no, in_password }, { user, sessions }) => {
      if (in_employee_no !== user.employee_no) refuse('只能修改自己的密码')
      if (!passwordRule.test(in_password)) return { out_result: 0 }
      sessions.setPassword(user, in_password)
      return { out_result: 1 }
    },
  ),
  getcalcuebonusstationcheck: serverFunction(
    // The pages write the name with this blank.
    { 'in_stationid ': 'int' },
    ({ 'in_stationid ': station }, { people }) => {
      const person = people.find(({ station_id }) => station_id === station)
      return { getcalcuebonusstationcheck: bonusSchemes[person?.station_lx ?? ''] ?? 0 }
    },
  ),
}
