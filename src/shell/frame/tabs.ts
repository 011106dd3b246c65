import type { PageSetName } from '../../core/settings'

/** A tab of the main frame. Its id is also that of its child page, for `findPage`. */
export interface Tab {
  id: string
  label: string
  icon: string
  /** Its page in each page set. */
  pages: Record<PageSetName, string>
}

const inBothSets = (page: string) => ({ views: page, views_wf2: page })

export const tabs: readonly Tab[] = [
  {
    id: 'mainsubpage',
    label: '首页',
    icon: 'wap-home-o',
    pages: { views: '../jqviews/qel_mainsubpage', views_wf2: 'qelmainsubpage' },
  },
  {
    id: 'toberead',
    label: '待办',
    icon: 'todo-list-o',
    pages: { views: '../jqviews/qel_myflowportal', views_wf2: 'Newtoberead' },
  },
  { id: 'Newxunhu', label: '寻呼', icon: 'chat-o', pages: inBothSets('Newxunhu') },
  { id: 'zuzar', label: '消息', icon: 'comment-o', pages: inBothSets('zuzar') },
  { id: 'report', label: '报表', icon: 'bar-chart-o', pages: inBothSets('qelreport') },
  {
    id: 'myinfo',
    label: '我的',
    icon: 'user-o',
    pages: { views: '../jqviews/qel_myinfo', views_wf2: 'qelmyinfo' },
  },
]
