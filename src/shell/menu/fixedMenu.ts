import type { Tile } from './TileGrid.vue'

/** The static menu of the legacy forms. Paths are relative to the page set's folder. */
export const fixedMenu: { heading: string; tiles: (Tile & { page: string })[] }[] = [
  {
    heading: '销售管理',
    tiles: [
      { label: '总经理热线', page: 'zjllx/Apply' },
      { label: '客户拜访记录', page: 'khbfjl/Apply' },
      { label: '协同作战记录', page: 'sales/AssistanceRecord' },
      { label: '自定义审批', page: 'qssq/Apply' },
      { label: '日拜访计划(商务用)', page: 'rbfjh/Apply' },
      { label: '周拜访计划(商务用)', page: 'zbfjh/Apply' },
      { label: '周协访计划', page: 'zxfjh/Apply' },
      { label: '拜访异常申请', page: 'bfxfss/Apply' },
      { label: '动销方案申请', page: 'dxfasq/Apply' },
      { label: '动销活动申请', page: 'newdxhd/Apply' },
      { label: '终端进货扫码', page: 'zdsm/Apply' },
      { label: 'KA签约申请', page: 'kaqy/Apply' },
      { label: '月动销上报表', page: 'dxsb/Apply' },
      { label: '物品领用', page: 'wply/Apply' },
      { label: '直供连锁合作协议书', page: 'zglsqy/Apply' },
      { label: '商供连锁合作协议书', page: 'sglsqy/Apply' },
      { label: '精品控销合作协议书', page: 'qydkhqy/Apply' },
      { label: '经销商合作协议书', page: 'jxshzqy/Apply' },
      { label: '浙江经销商合作协议书', page: 'zjjxshzqy/Apply' },
      { label: '分销商合作协议书', page: 'fxshzqy/Apply' },
      { label: '浙江分销商合作协议书', page: 'zjfxshzqy/Apply' },
      { label: '分销活动合作协议书', page: 'fxhdqy/Apply' },
      { label: '铺货活动申请表', page: 'phhdqy/Apply' },
      { label: '零售价违规上报表', page: 'xsjgwg/Apply' },
      { label: '发货申请', page: 'xsfh/Apply' },
      { label: '促销活动申请表', page: 'newdxhd1/Apply' },
      { label: '核心终端新增申请表', page: 'sales/hxzd_new' },
      { label: '核心终端删除申请表', page: 'sales/hxzd_del' },
    ],
  },
  {
    heading: '人事管理',
    tiles: [
      { label: '出差申请', page: 'ccsq/Apply' },
      { label: '休假申请', page: 'xjsq/Apply' },
      { label: '外出申请', page: 'wcsq/Apply' },
      { label: '劳动合同签订', page: 'hrht/Apply' },
      { label: '离职申请', page: 'hrleave/Apply' },
      { label: '建议提报', page: 'suggest/Apply' },
    ],
  },
  {
    heading: '费用管理',
    tiles: [
      { label: '借资申请', page: 'feeyj/Apply' },
      { label: '费用支付', page: 'feepay/Apply' },
      { label: '动销活动费用兑现申请表', page: 'zdfee1/Apply' },
    ],
  },
  {
    heading: '绩效管理',
    tiles: [
      { label: '目标评估', page: 'mbpg/Apply' },
      { label: '价值观评估', page: 'jzg/Apply' },
      { label: '总结及计划申报', page: 'jhzj/jhzjApply' },
    ],
  },
  {
    heading: '行政办公管理',
    tiles: [
      { label: '低值易耗品请购单', page: 'wpcgsq/Apply' },
      { label: '考勤拜访申诉', page: 'bfkqss/Apply' },
    ],
  },
]
