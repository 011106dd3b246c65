import { textarea, choice, date, number, requestForm, type Form } from '../engine'

const isCoVisit = ({ sq_lx }: Record<string, unknown>) => sq_lx === '协同拜访'

function updateDerivedFields({ record }: Form, updateTitle: unknown) {
  if (updateTitle) record.flow_title = `${record.employeeName}拜访异常(${record.sq_rq})`
  // A co-visit always counts once, also one that was stored with another number.
  if (isCoVisit(record)) record.plan_num = '1'
}

/** 拜访异常: an employee appeals the visits of one day. */
export default requestForm({
  title: '拜访异常',
  table: 'oa_client_bfxf_ss',
  fields: {
    sq_lx: choice('拜访类型', { control: 'lxpicker', items: ['客户拜访', '协同拜访'] }),
    sq_rq: date('拜访日期', { control: 'pfrqpicker' }),
    bf_num: number('计划拜访数：', { initial: 0 }),
    sq_yy: textarea('申诉原因'),
    plan_num: number('申请拜访数', { readonly: isCoVisit }),
  },
  checks: [
    ['sq_rq', '请填写拜访日期！'],
    ['sq_lx', '请填写拜访类型！'],
  ],
  onChange: (form, field) => updateDerivedFields(form, field === 'sq_rq'),
  // The date may be chosen before the applicant has loaded.
  onLoad: (form) => updateDerivedFields(form, form.isNew.value && form.record.sq_rq),
  pages: {
    Apply: {
      extraColumns: ({ record }) => ({ dep_id: record.employeeDeptID, leader_flag: 0 }),
      buttons: ['next', 'Del'],
    },
    Examine: {
      extraColumns: ({ record }) => ({ dep_id: record.employeeDeptID }),
      lock: ['ended', 'cameBack'],
    },
  },
})
