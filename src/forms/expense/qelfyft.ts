/*
 * Defines the request that spreads one fee over the budgets of several departments. In a share the
 * department is picked first, then a subject of that department, which brings its balance along;
 * another department clears the subject again. Shares are saved and removed through stored
 * procedures, which can refuse for lack of balance. The Apply and Examine pages use the same list,
 * except that Apply also derives the used amount, and they differ in where a refused signature
 * leads.
 */
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import {
  textarea,
  hidden,
  hiddenKey,
  number,
  picker,
  procedureRows,
  requestForm,
  rowList,
  rowPicker,
  display,
} from '../engine'
import { budget, budgetChecks, budgetColumns } from '../parts/budget'
import { purpose, purposeColumns } from '../parts/purpose'

/** The shares of a fee, each with the department and the subject that bear it. */
const chanplist = rowList({
  title: '分摊明细',
  table: 'oa_fee_ft_dtl',
  fields: {
    ...rowPicker(
      '使用部门',
      { fee_dep_name: 'budget_dep_name', fee_dep_id: 'cw_budget_id' },
      {
        opener: newcommonOpeners.openfeeDept,
        // The budget period belongs to the request and not to the share, so it is read from
        // `owner`.
        args: (_, { owner }) => ['depdtlselect', owner.cw_period_id],
      },
      {
        control: 'depdtlselect',
        noKey: 0,
        // A subject belongs to one department's budget.
        resets: () => ({ cw_budget_dtl_id: 0, cw_budget_dtl_name: '', km_je: '', apply_no_use_je: '' }),
      },
    ),
    /** Always sent empty, whatever is stored. */
    fee_dep_code: hidden(''),
    cw_budget_dtl_name: picker(
      '科目',
      {
        opener: newcommonOpeners.openfeeKMMX,
        // The subjects are looked up by the share's own department, not by the one of the request.
        // With the id still 0 the message is shown and the picker stays closed.
        precondition: ({ fee_dep_id }) => !fee_dep_id && '请选择明细使用部门!',
        // The trip form passes `isfeetrip` at this place; this one passes `notfeetrip`, so the two
        // forms ask for different subjects.
        args: ({ fee_dep_id }, { api }) => ['kmmxselect', fee_dep_id, api.settings.notfeetrip],
        // The balance is copied under the name `km_je`. It is the figure at the moment of choosing
        // and is sent along when the share is saved.
        toValues: ([{ cw_budget_dtl_id, km_name, can_apply_je, apply_no_use_je }]) => ({
          cw_budget_dtl_id,
          cw_budget_dtl_name: km_name,
          km_je: can_apply_je,
          apply_no_use_je,
        }),
      },
      { control: 'kmmxselect' },
    ),
    cw_budget_dtl_id: hiddenKey(0),
    km_je: display('可申请(元)'),
    apply_no_use_je: display('已占用(元)'),
    can_use_je: hiddenKey(0),
    fee_ft_je: number('分摊金额(元)', { initial: 0 }),
    fact_use_je: hiddenKey(),
    ft_zy: textarea('分摊摘要'),
    ...purpose,
    cpid: hiddenKey(0),
  },
  // Clears the code as soon as a share is opened, so the next save sends it empty. `void` keeps
  // the assigned string from becoming the return value.
  onOpen: (share) => void (share.fee_dep_code = ''),
  lockChoicesOnEdit: true,
  confirmRemove: '您确定删除',
  store: procedureRows({
    parent: 'oa_fee_ft_id',
    save: 'pro_oa_fee_ft_dtl_edit',
    columns: {
      oa_fee_ft_dtl_id: 'int',
      oa_fee_ft_id: 'int',
      cw_budget_dtl_id: 'int',
      fee_dep_id: 'int',
      fee_dep_code: 'varchar',
      fee_dep_name: 'varchar',
      ft_zy: 'varchar',
      fee_ft_je: 'int',
      can_use_je: 'int',
      km_je: 'int',
      apply_no_use_je: 'int',
      fact_use_je: 'int',
      cw_budget_dtl_name: 'varchar',
      ...purposeColumns,
    },
    refused: '余额不足保存失败',
    remove: 'pro_oa_fee_ft_dtl_del',
  }),
})

/** 费用分摊: a fee is charged to the budgets of several departments, which countersign it. */
export default requestForm({
  title: '费用分摊',
  table: 'oa_fee_ft',
  fields: budget,
  columns: budgetColumns,
  checks: budgetChecks,
  lists: { chanplist },
  lock: 'submitted',
  pages: {
    Apply: {
      countersign: 'back',
      // The applicant's allocation counts as already spent.
      lists: {
        chanplist: {
          ...chanplist,
          // A share of 105 gives a used amount of 105 as well. The Examine page has no such step
          // and leaves the value as it was stored.
          calculate(share) {
            share.fact_use_je = share.fee_ft_je
          },
        },
      },
    },
    Examine: { countersign: 'next' },
  },
})
