import { serverFunction } from '../server/functions/function'
import { fractionalInt } from '../server/functions/parameters'
import type { Subject } from '../server/subject'

/** The bonus schemes of posts; 0 stands for none. */
const bonusSchemes: Record<string, number> = { 销售代表: 1, 大区经理: 6 }

const cents = (amount: number) => Math.round(amount * 100) / 100

/** A month earns 2 % of its actual sales, or 3 % when they have grown; a quarter earns 5 % of its growth. */
const getcalcuebonus1 = serverFunction(
  {
    in_stationid: 'int',
    in_lastmonth_sell: fractionalInt,
    in_lastmonth_deductsell: fractionalInt,
    in_thismont_sell: fractionalInt,
    in_thismonth_deductsell: fractionalInt,
    in_lastyear_sell: fractionalInt,
    in_lastyear_deductsell: fractionalInt,
    in_thisseason_sell: fractionalInt,
    in_thisseason_deductsell: fractionalInt,
  },
  (sent) => {
    const last_sjxs = cents(sent.in_lastmonth_sell - sent.in_lastmonth_deductsell)
    const sjxs = cents(sent.in_thismont_sell - sent.in_thismonth_deductsell)
    const lastyear_sjxs = cents(sent.in_lastyear_sell - sent.in_lastyear_deductsell)
    const jd_sjxs = cents(sent.in_thisseason_sell - sent.in_thisseason_deductsell)
    const [tcl, jdtcl] = [sjxs > last_sjxs ? 0.03 : 0.02, 0.05]
    const jd_je = Math.max(0, cents(jd_sjxs - lastyear_sjxs))
    const [sjje, jd_add] = [cents(sjxs * tcl), cents(jd_je * jdtcl)]
    return { last_sjxs, sjxs, tcl, sjje, lastyear_sjxs, jd_sjxs, jd_je, jdtcl, jd_add }
  },
)

/** Estimates of a bonus. */
export default {
  functions: {
    getcalcuebonus1,
    getcalcuebonusstationcheck: serverFunction(
      // The pages send the name with this space.
      { 'in_stationid ': 'int' },
      ({ 'in_stationid ': station }, { people }) => {
        const person = people.find(({ station_id }) => station_id === station)
        return { getcalcuebonusstationcheck: bonusSchemes[person?.station_lx ?? ''] ?? 0 }
      },
    ),
  },
} satisfies Subject
