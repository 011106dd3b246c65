import { listForm } from '../engine'
import { managerCheck } from './parts/check'
import { dailyReport, dayRows } from './parts/day'
import { filterFields, listenToFilter, planRows, taskPlan } from './parts/plan'

/** 我的任务计划总结: the task board whose tasks are planned on a page of their own. */
export default {
  ...listForm({
    ...dailyReport,
    lists: { chanplist: dayRows({ editsTask: false }) },
    onLoad: ({ page, lists }) => (page.events.refresh = lists.chanplist.load),
    actions: ({ page }) => [{ id: 'checkchanp', label: '任务计划', run: () => page.open('Examine') }],
  }),
  ...taskPlan,
  ...listForm({ ...managerCheck(planRows), fields: filterFields, onLoad: listenToFilter }),
}
