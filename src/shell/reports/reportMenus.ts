/*
 * This code holds the report menus as plain data: a page name selects a list of groups, and each
 * group lists entries that lead to a report page. Two flags on an entry narrow who sees it and in
 * which page set, so one list can serve both sets. The outer keys must match the page names
 * registered in `shellPages`.
 */
import type { MenuEntry } from '../menu/MenuCells.vue'

/**
 * An entry without flags is shown to everybody in both sets. The flags are typed `true`, so one is
 * left out rather than set to false, and they work independently of each other.
 */
export interface ReportEntry extends MenuEntry {
  /**
   * Distinct within a menu but not across menus: 'depbf' leads to 'qelreport/deprybf' in one,
   * 'qelreport/depbf' in another and 'report/depbf' in the third.
   */
  tabname: string
  /**
   * Has no leading folder, so the entry stays in the current set: from `views_wf2`,
   * 'qelreport/lxcjreport' opens 'views_wf2/qelreport/lxcjreport'.
   */
  page: string
  /** Hidden from field staff. */
  forLeaders?: true
  /** Whether only the page set `views` has it. */
  onlyViews?: true
}

export interface ReportGroup {
  /**
   * Left out where groups only divide the list, as in `Newreport`.
   */
  heading?: string
  entries: ReportEntry[]
}

/** The report menus by page name. Paths are relative to the page set's folder. */
export const reportMenus: Record<string, ReportGroup[]> = {
  qelreport: [
    {
      heading: '部门',
      entries: [
        { label: '部门考勤记录', tabname: 'depkq', page: 'qelreport/depkq' },
        { label: '部门日报完成情况', tabname: 'bmjhwcqk', page: 'qelwdrwjhzj3/jhwcqklist' },
        { label: '部门拜访记录', tabname: 'depbf', page: 'qelreport/deprybf', forLeaders: true },
        { label: '部门协同作战记录', tabname: 'depxf', page: 'qelreport/depxf', forLeaders: true },
      ],
    },
    {
      heading: '销售',
      entries: [
        { label: '销售进度（部门）', tabname: 'zxsezg', page: 'qelreport/zxseZg', onlyViews: true },
        { label: '销售进度（岗位）', tabname: 'zxsedb', page: 'qelreport/zxseDb', onlyViews: true },
        { label: '月销售明细', tabname: 'yxsmx', page: 'qelreport/yxsmx' },
        { label: '商业流向采集报表', tabname: 'lxcj', page: 'qelreport/lxcjreport' },
        { label: '销售流向采集情况', tabname: 'qelxlxt', page: 'qelxllxcj/Apply', onlyViews: true },
      ],
    },
    {
      heading: '客户与活动',
      entries: [
        { label: '客户拜访礼品明细表', tabname: 'mykhlp', page: 'qelreport/mykhlp' },
        { label: '计划报表', tabname: 'rcxdjh', page: 'qelreport/rcjhbb', onlyViews: true },
        { label: '门店试饮活动日报', tabname: 'qelvwhdtj', page: 'qelvwhdtj/Apply', onlyViews: true },
        { label: '连锁试饮活动日报', tabname: 'qellshdtj', page: 'qelvwhdtj/Examine', onlyViews: true },
      ],
    },
  ],
  Newreport: [
    {
      entries: [
        { label: '部门拜访记录', tabname: 'depbf', page: 'qelreport/depbf' },
        { label: '部门协同作战记录', tabname: 'depxf', page: 'qelreport/depxf' },
        { label: '部门考勤记录', tabname: 'depkq', page: 'qelreport/depkq' },
        { label: '我的拜访记录', tabname: 'khbf', page: 'qelreport/khbf' },
      ],
    },
    { entries: [{ label: '商业流向采集报表', tabname: 'lxcjbb', page: 'qelreport/lxcjreport' }] },
    { entries: [{ label: '客户拜访礼品明细表', tabname: 'mykhlp', page: 'qelreport/mykhlp' }] },
    { entries: [{ label: '月销售明细', tabname: 'yxsmx', page: 'qelreport/yxsmx' }] },
  ],
  report: [
    {
      entries: [
        { label: '部门拜访记录', tabname: 'depbf', page: 'report/depbf' },
        { label: '部门协同作战记录', tabname: 'depxf', page: 'report/depxf' },
        { label: '部门考勤记录', tabname: 'depkq', page: 'report/depkq' },
        { label: '客户拜访礼品明细表', tabname: 'mykhlp', page: 'report/mykhlp' },
        { label: '月销售明细', tabname: 'yxsmx', page: 'report/yxsmx' },
        { label: '月销售汇总', tabname: 'yxssum', page: 'report/yxssum' },
      ],
    },
  ],
}
