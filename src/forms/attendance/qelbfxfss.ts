import { watch } from 'vue'
import { requestForm, unsaved } from '../engine/definition'
import { area, choice, date, number } from '../engine/fields'

const visits = ['客户拜访', '协同拜访'].map((type) => ({ text: type, value: type }))
const isCoVisit = ({ sq_lx }: Record<string, unknown>) => sq_lx === '协同拜访'

const titleOf = ({ employeeName, sq_rq }: { employeeName: string; sq_rq: string }) =>
  `${employeeName}拜访异常(${sq_rq})`

/** 拜访异常: an employee appeals the visits of one day. */
export default requestForm({
  title: '拜访异常',
  table: 'oa_client_bfxf_ss',
  fields: {
    sq_lx: choice('拜访类型', { control: 'lxpicker', rows: visits }),
    sq_rq: date('拜访日期', { control: 'pfrqpicker' }),
    bf_num: { ...number('计划拜访数：'), initial: 0 },
    sq_yy: area('申诉原因'),
    plan_num: number('申请拜访数', { closed: isCoVisit }),
  },
  checks: [
    ['sq_rq', '请填写拜访日期！'],
    ['sq_lx', '请填写拜访类型！'],
  ],
  changed({ record }, field) {
    if (field === 'sq_rq') record.flow_title = titleOf(record)
  },
  setup({ record, isNew }) {
    // The date may be chosen before the applicant is known.
    watch(
      () => isNew.value && record.employeeName,
      (name) => name && record.sq_rq && (record.flow_title = titleOf(record)),
    )
    // A co-visit always counts once, also one that was stored with another number.
    watch(
      () => isCoVisit(record) && record.plan_num !== '1',
      (isOther) => isOther && (record.plan_num = '1'),
    )
  },
  pages: {
    Apply: {
      adds: ({ record }) => ({ dep_id: record.employeeDeptID, leader_flag: 0 }),
      beforeNext: unsaved('请先保存基本信息！'),
      buttons: ['next', 'Del'],
    },
    Examine: {
      adds: ({ record }) => ({ dep_id: record.employeeDeptID }),
      lock: 'ended',
      buttons: ['next', 'over', 'back', 'this', 'Dis', 'term', 'Del'],
    },
  },
})
