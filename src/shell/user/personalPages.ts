import type { MenuEntry } from '../menu/MenuCells.vue'

interface PersonalPage extends MenuEntry {
  page: string
  /** Whether only the page set `views` has it. */
  onlyViews?: true
}

/** The pages about the user's personal data. Paths are relative to the page set's folder. */
export const ownPages: readonly PersonalPage[] = [
  { label: '工资', page: 'qelreport/mysalary' },
  { label: '公告', page: 'qelreport/myoaggl' },
  { label: '档案', page: 'qelmyarch/Apply' },
  { label: '常用支付方式', page: 'qelmypay/Apply' },
  { label: '专项附加扣除', page: 'qelmyarch/Examine' },
]

export const bonusCalculator: PersonalPage = {
  label: '代表奖金计算器',
  page: 'qelcacue/Apply',
  onlyViews: true,
}

/** The work pages, in menu groups. */
export const workPages: readonly (readonly PersonalPage[])[] = [
  [
    { label: '我的考勤', note: '(总部员工及今日无拜访协访销售人员)', page: 'hr/qelydkq' },
    { label: '考勤记录', page: 'qelreport/mykqrecord' },
    { label: '我的拜访记录', page: 'qelreport/khbf' },
  ],
  [
    bonusCalculator,
    { label: '我的销量', page: 'qelreport/xlbb' },
    { label: '我的客户订单表', page: 'qelreport/zdgjjzpmx', onlyViews: true },
    { label: '客户管理', page: 'qelkhzl/Apply' },
    { label: '客户动销跟踪表', page: 'qelkhxs/KHXSManager' },
    { label: '我的随量费用', page: 'qelreport/mytgf' },
  ],
  [
    { label: '计划总结申报', page: 'qelwdrwjhzj3/Apply' },
    { label: '培训考试上传', page: 'qelmycourseks/Apply' },
    { label: '应知应会', page: 'qelmyyzyh/yzyh' },
    { label: '社保服务专员查询', page: 'qelreport/zeusbzycx' },
  ],
  [
    { label: '进销存配置', page: 'qelmyjxc/Apply' },
    { label: '进销存上报', page: 'qelmyjxc/Apply2' },
  ],
]
