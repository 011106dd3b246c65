import { today } from '../../core/utils/dates'
import { signedInUser } from '../../core/api/baseInfo'
import { fetchLookup, type PickerItem } from '../../core/api/lookups'
import { ignoreLost } from '../../core/api/networkErrors'
import { choice, date, hidden, hiddenKey, valuesOf, type Fields } from '../../fields'
import { criteria } from '../engine/criteria'

/** Sales line and level of a ranking. If the user's department has its own line, only that is offered. */
export const lineAndLevel = (lines: readonly string[]) => ({
  lx: choice('类型', {
    control: 'lxpicker',
    storesText: true,
    items: async ({ page: { extras } }) =>
      Number(extras.trigger) === 1
        ? [JSON.parse(String(extras.jstr)) as PickerItem]
        : lines.map((text) => ({ text, value: text })),
  }),
  fl: choice('级别', { control: 'flpicker', items: ['代表', '片区', '省区'] }),
})

export const period = {
  zqid: choice('周期', {
    control: 'zqpicker',
    items: ({ api, page }) => fetchLookup(api, 'GetBBZQ', page.extras.flag),
    toValues: ({ text }) => ({ zq: text }),
  }),
  zq: hidden(''),
}

/** Criteria of a sales report. Fields start empty, and unchosen ones are returned empty. */
export const salesCriteria = (fields: Fields) =>
  criteria({
    qelselect: {
      callback: 'mSearchmyxsjeCallBack',
      fields,
      // Requested as on every criteria page, but not awaited: the result doesn't depend on the user.
      async loadInitial({ api }) {
        void ignoreLost(() => api.newauth('getuserinfo_url'))
        return {}
      },
      toResult: (record) => ({ lx: '', fl: '', ...valuesOf(record, Object.keys(fields)) }),
    },
  })

/** A day and a product group, plus the named ids of the signed-in user. */
export const groupCriteria = (userFields: readonly string[]) =>
  criteria(
    {
      qelselect: {
        callback: 'mSearchdepbfCallBack',
        fields: {
          in_day: date('日期', { control: 'pfrqpicker', initial: today, required: '请选择拜访日期！' }),
          in_cpz_id: choice('产品组', {
            control: 'cpzpicker',
            items: ({ api }) => fetchLookup(api, 'GetCPZ'),
            toValues: ({ text }) => ({ in_cpz: text }),
          }),
          in_cpz: hidden(''),
          in_dep_id: hiddenKey(),
          in_station_id: hiddenKey(),
        },
        async loadInitial({ api }) {
          const user = await signedInUser(api)
          return user && { in_dep_id: user.employeeDeptID, in_station_id: user.employeeStationID }
        },
        toResult: (record, { selectnum }) => ({
          selectnum,
          ...valuesOf(record, ['in_day', 'in_cpz', 'in_cpz_id', ...userFields]),
        }),
      },
    },
    ['views'],
  )
