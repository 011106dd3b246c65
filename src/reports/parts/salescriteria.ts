import { today } from '../../core/dates'
import { signedInUser } from '../../core/baseinfo'
import { lookup, type PickerItem } from '../../core/lookups'
import { choice, date, kept, keptKey, valuesOf, type Fields } from '../../fields'
import { criteria } from '../engine/criteria'

/** The sales line and the level of a ranking. A user whose department has a line of its own is offered no other. */
export const lineAndLevel = (lines: readonly string[]) => ({
  lx: choice('类型', {
    control: 'lxpicker',
    keepsText: true,
    rows: async ({ page: { extras } }) =>
      Number(extras.trigger) === 1
        ? [JSON.parse(String(extras.jstr)) as PickerItem]
        : lines.map((text) => ({ text, value: text })),
  }),
  fl: choice('级别', { control: 'flpicker', rows: ['代表', '片区', '省区'] }),
})

export const period = {
  zqid: choice('周期', {
    control: 'zqpicker',
    rows: ({ office, page }) => lookup(office, 'GetBBZQ', page.extras.flag),
    sets: ({ text }) => ({ zq: text }),
  }),
  zq: kept(''),
}

/** Criteria of a sales report. They begin empty, and what was not chosen goes back so. */
export const salesCriteria = (fields: Fields) =>
  criteria({
    qelselect: {
      callback: 'mSearchmyxsjeCallBack',
      fields,
      // The user is asked for as on every page of criteria, but no answer depends on him, so none waits.
      async begins({ office }) {
        void office.newauth('getuserinfo_url')
        return {}
      },
      answer: (record) => ({ lx: '', fl: '', ...valuesOf(record, Object.keys(fields)) }),
    },
  })

/** A day and a product group, with what the report needs to know of its user. */
export const groupCriteria = (ofUser: readonly string[]) =>
  criteria(
    {
      qelselect: {
        callback: 'mSearchdepbfCallBack',
        fields: {
          in_day: date('日期', { control: 'pfrqpicker', initial: today, missing: '请选择拜访日期！' }),
          in_cpz_id: choice('产品组', {
            control: 'cpzpicker',
            rows: ({ office }) => lookup(office, 'GetCPZ'),
            sets: ({ text }) => ({ in_cpz: text }),
          }),
          in_cpz: kept(''),
          in_dep_id: keptKey(),
          in_station_id: keptKey(),
        },
        async begins({ office }) {
          const user = await signedInUser(office)
          return user && { in_dep_id: user.employeeDeptID, in_station_id: user.employeeStationID }
        },
        answer: (record, { selectnum }) => ({
          selectnum,
          ...valuesOf(record, ['in_day', 'in_cpz', 'in_cpz_id', ...ofUser]),
        }),
      },
    },
    ['views'],
  )
