/**
 * The changes that a save makes whatever is stored, by the folder of the forms. This is for what the firm's rules
 * ask for: a value that follows from others is `computed`, and needs no line here.
 */
export const setByDesign: Record<string, readonly string[]> = {
  // A record without a post gets that of its editor.
  person: ['dep_station_id'],
  zdsm: ['dep_station_id', 'dep_station_name'],
  // The server expects a word in place of nothing.
  qelchjl: ['no_man'],
  qelhyjy: ['no_man'],
  qelwhjl: ['no_man'],
  qelzhjl: ['no_man'],
  // Only a bank transfer keeps its account.
  qelwldx: ['khh', 'khmc', 'khzh'],
  // A month is stored as its first day.
  qelybfjh: ['jh_date'],
  // What is applied for or claimed counts as approved.
  qelkshdsq: ['fylist.sp_je'],
  qelfysq: ['chanplist.sp_je'],
  qelfybx: ['baoxiaolist.sp_wipe_je', 'baoxiaolist.fact_hx_fee'],
  qelfyft: ['chanplist.fact_use_je', 'chanplist.fee_dep_code'],
  // A row belongs to its record's subject, day or post.
  qelclfbx: ['falist.cw_budget_dtl_id'],
  qelvwhdtj: ['chanplist.hdrq', 'chanplist.zrr', 'chanplist.station_id'],
  // The difference is explained anew with each edit.
  qeljhzj: ['prezjmxList.cy_analyse'],
  // A job application is never sent.
  hr: ['xxjlList.nothing was saved'],
  // These travel under another name: in_year and in_up_date.
  qelmyarch: ["info_year isn't sent"],
  qelmyjxc: ["kssj isn't sent", 'chanplist.oa_xs_jxc_id'],
  // Written only when a line is added.
  qeljksq: ["chanplist.fee_item isn't sent"],
  // A rate in percent travels as a fraction.
  qelmbpg: ['bqjxmbList.wcl: "07.50" → 0.075'],
}
