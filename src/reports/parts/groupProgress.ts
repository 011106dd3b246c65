import { amount, fromFunction, report } from '../engine'
import { progress } from './rankings'

/** Monthly sales progress with a product group, for the post or department that `scope` selects. */
export const groupProgress = (title: string, page: string, scope: Parameters<typeof fromFunction>[2]) =>
  report(
    {
      title,
      criteria: { page, callback: 'mSearchdepbfCallBack', extras: () => ({}) },
      rows: {
        qelreport: fromFunction('funclistquery_url', 'getmonthxsjdbymancpz', {
          in_month: ['varchar', 'in_day'],
          ...scope,
          in_cp_group_id: ['int', 'in_cpz_id'],
        }),
      },
      columns: {
        employee_name: '代表',
        cp_group_name: '产品组',
        mb: amount('目标(元)'),
        je: amount('完成(元)'),
        jd1: progress,
      },
    },
    ['views'],
  )
