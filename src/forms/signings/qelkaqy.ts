import {
  applicantButtons,
  textarea,
  headerChecks,
  requireRows,
  hiddenKey,
  number,
  product,
  recordRows,
  requestForm,
  rowList,
  text,
} from '../engine'

/** What is agreed for each product. */
const kaqylist = rowList({
  title: '签约明细',
  table: 'oa_kaqy_dtl',
  fields: {
    ...product(
      '产品规格',
      { cp_jc: 'cp_jc', cp_id: 'cp_id' },
      { control: 'cppicker', required: '产品规格不能为空，请选择!' },
    ),
    tj_level: text('推荐层级', { required: '推荐层级不能为空，请录入!' }),
    dyjl: text('店员奖励'),
    ls_dj: number('零售价(元)', { initial: 0 }),
    gh_dj: number('供货价(元)', { initial: 0 }),
    hk_fs: text('回款方式'),
    zk: text('折扣'),
    jh_qd: text('进货渠道'),
    other_yd: textarea('其它约定'),
  },
  lockChoicesOnEdit: true,
  controls: ['addkaqy', 'addkaqyconcel', 'addkaqysave'],
  store: recordRows({ parent: 'oa_kaqy_id' }),
})

/** KA签约申请: a representative asks to sign a key-account chain. */
export default requestForm({
  title: 'KA签约申请',
  table: 'oa_kaqy',
  fields: {
    unit_id: hiddenKey(),
    unit_name: text('连锁名称', { required: '请填写连锁名称!' }),
    jhdd: text('交货地点'),
    md_num: text('门店数量', { keyboard: 'numeric', required: '请填写门店数量!' }),
    sq_memo: textarea('备注'),
  },
  checks: headerChecks,
  lists: { kaqylist },
  before: { send: requireRows('kaqylist', '签约明细信息不能为空，请先录入相关数据！') },
  pages: {
    Apply: { buttons: applicantButtons, lock: { untilSaved: true } },
    Examine: { lock: 'ended' },
  },
})
