/** Icon and hue by keywords in a flow's name; the first match wins. */
const subjects: [RegExp, icon: string, hue: number][] = [
  [/扫码/, 'scan', 212],
  [/拜访|协访|协同|外出/, 'location-o', 28],
  [/出差/, 'guide-o', 190],
  [/假/, 'calendar-o', 152],
  [/考勤/, 'clock-o', 262],
  [/合同|协议|签约/, 'description-o', 212],
  [/费|借资|工资|支付/, 'gold-coin-o', 36],
  [/物品|采购|请购|领用/, 'shopping-cart-o', 340],
  [/发货|铺货/, 'logistics', 190],
  [/促销|动销|分销/, 'fire-o', 12],
  [/终端|客户/, 'shop-o', 170],
  [/离职|入职|招聘|员工/, 'friends-o', 262],
  [/评估|绩效|目标/, 'medal-o', 36],
  [/计划|总结|申报|上报/, 'todo-list-o', 226],
  [/建议|热线/, 'service-o', 152],
  [/密码/, 'lock', 212],
  [/手机/, 'phone-o', 152],
  [/公告/, 'volume-o', 12],
  [/档案|专项/, 'idcard', 262],
  [/奖金/, 'cash-back-record-o', 36],
  [/销售|销量|流向/, 'bar-chart-o', 226],
  [/订单|进销存/, 'orders-o', 190],
  [/培训|应知/, 'bookmark-o', 262],
  [/社保/, 'shield-o', 152],
  [/福利/, 'gift-o', 340],
  [/云盘/, 'link-o', 190],
]

/**
 * Tries the subjects from top to bottom; a name without a keyword gets the notes icon and hue 212.
 * `动销活动费用兑现申请表` contains both 费 and 动销 and gets the gold coin with hue 36, because the row with 费
 * comes first. Moving a row can therefore change the icons of existing flows.
 */
export function iconOf(name: string): { icon: string; hue: number } {
  const [, icon, hue] = subjects.find(([subject]) => subject.test(name)) ?? [undefined, 'notes-o', 212]
  return { icon, hue }
}
