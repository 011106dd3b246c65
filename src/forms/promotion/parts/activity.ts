import { choice, date, group, hidden, products, display, terminal, text, checkbox } from '../../engine'

/** Fields shared by the store activity requests; `legacy` selects the legacy pickers. */

const unit = { unit_name: 'unit_name', unit_id: 'unit_id' }

/** Where a sell-through activity (动销) is held. */
export const sellingPlace = (legacy = false) => ({
  ...terminal('终端名称', unit, { legacy, control: 'zdmc', noKey: 0, required: '请填写终端名称!' }),
  unit_lx: choice('终端类型', {
    items: ['连锁药店', '单体药店', '医疗机构'],
    control: 'zdpicker',
    required: '请填写终端类型!',
  }),
})

/** Where a promotion (促销) is held. */
export const promotionPlace = (legacy = false) => ({
  ...terminal('门店名称', unit, { legacy, control: 'zdmc', noKey: 0, required: '请填写门店名称!' }),
  unit_lx: choice('门店类型', {
    items: ['连锁药店', '单体药店', '隐性连锁'],
    control: 'zdpicker',
    required: '请填写门店类型!',
  }),
})

/** The products, and how much of them is to be sold. */
export const goal = (legacy = false) => ({
  ...products(
    '产品规格',
    { cp_jc: 'cp_jc', cp_id: 'cp_id' },
    { legacy, control: 'cpxz', noKey: 0, required: '产品规格不能为空，请选择!' },
  ),
  per_month_num: text('上月预计动销量', { keyboard: 'decimal' }),
  goal_num: text('目标动销量', { keyboard: 'decimal', required: '目标动销量不能为空，请选择!' }),
})

const schedule = (times: string) =>
  group('活动安排', {
    active_start: date('活动开始', { control: 'startdatepicker' }),
    active_end: date('活动结束', { control: 'enddatepicker' }),
    active_time: display('活动时间', { saved: false, loaded: true }),
    active_num: text('活动场次', { keyboard: 'decimal', initial: times }),
    hd_status: hidden(0),
  })

const rewards = {
  yb_start: date('奖励开始', { control: 'ybstartpicker' }),
  yb_end: date('奖励结束', { control: 'ybendpicker' }),
  jt_j: text('阶梯奖'),
  cl_j: text('陈列奖'),
}

/** When a sell-through activity runs, and what it pays. */
export const sellingTerms = {
  ...schedule(''),
  ...group('奖励', {
    yb_j: choice('奖励形式', {
      items: ['晒单红包奖励形式', '目标达成奖形式', '赞助形式', 'PK赛形式'],
      control: 'fspicker',
    }),
    ...rewards,
  }),
}

export const promotionTerms = {
  ...schedule('1'),
  ...group('奖励', { yb_j: display('奖励形式'), ...rewards }),
}

export const wx_flag = checkbox('微信活动', { group: '奖励' })

/** The columns that both second-generation activity forms save. */
export const activityColumns = [
  'cp_id',
  'cp_jc',
  'per_month_num',
  'goal_num',
  'unit_id',
  'unit_name',
  'unit_lx',
  'active_num',
  'active_start',
  'active_end',
  'yb_end',
  'yb_start',
  'hd_status',
  'yb_j',
  'jt_j',
  'cl_j',
] as const
