import { today } from '../../core/utils/dates'
import { signedInUser } from '../../core/api/baseInfo'
import { fetchLookup, type PickerItem } from '../../core/api/lookups'
import { choice, date, hidden, hiddenKey, valuesOf, type Fields } from '../../fields'
import { criteria } from '../engine/criteria'

/** The sales line and the level of a ranking. A user whose department has a line of its own is offered no other. */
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

/** Criteria of a sales report. They begin empty, and what was not chosen goes back so. */
export const salesCriteria = (fields: Fields) =>
  criteria({
    qelselect: {
      callback: 'mSearchmyxsjeCallBack',
      fields,
      // The user is asked for as on every page of criteria, but no answer depends on him, so none waits.
      async loadInitial({ api }) {
        void api.newauth('getuserinfo_url')
        return {}
      },
      toResult: (record) => ({ lx: '', fl: '', ...valuesOf(record, Object.keys(fields)) }),
    },
  })

/** A day and a product group, with what the report needs to know of its user. */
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
