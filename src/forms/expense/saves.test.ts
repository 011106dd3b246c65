/*
 * Checks what the expense pages send to the server when they are saved. The constants describe
 * typed input and the matching expected values, and the table at the end combines them by page
 * path. An entry gives the header input with its expected request, then steps that add or edit
 * rows or save a further tab. Keys are expressed as lookups by name or as the newest row of a
 * table, so the steps depend on the header having been saved before them.
 */
import {
  added,
  called,
  change,
  legacyModel,
  member,
  newest,
  noKey,
  picked,
  sentTo,
  started,
  startedWith,
  stored,
  testSaves,
  updated,
  type Parameters,
} from '../../../tests/forms'

/**
 * getMonth counts from 0, hence the + 1: in March it gives 2, and the name ends in 3月 without a
 * leading zero. The current month is used, so a period with this name must be among the test data.
 */
const period = `${new Date().getFullYear()}年${new Date().getMonth() + 1}月`
/**
 * The parameter is named after the column it is matched with, so the shorthand object is the
 * search condition.
 */
const budgetOf = (budget_dep_name: string) => stored('getbudgetdepts', 'cw_budget_id', { budget_dep_name })
/**
 * Department and subject name fix the row, and the returned function picks a column of it.
 * Matching on the budget key as well keeps a subject of the same name in another department from
 * being found.
 */
const subject = (department: string, km_name: string) => (column: string) =>
  stored('cw_budget_dtl', column, { cw_budget_id: budgetOf(department), km_name })
/**
 * Both belong to the department chosen in the headers below. The first is picked in a line, the
 * second in the header of the travel claim.
 */
const [display, travel] = [subject('浙江省区', '陈列费'), subject('浙江省区', '差旅费')]
/**
 * Deliberately from a different department than the header: an allocation line names its own
 * department, and its key must be sent instead of the header's.
 */
const training = subject('市场部', '培训费')

/**
 * What the user chooses by name; the keys that belong to these names are expected in savedBudget.
 */
const budget = { cw_period_name: period, cw_budget_name: '浙江省区' }
/**
 * Choosing a period and a department has to store their keys along with the names. Three of the
 * pages share this expectation.
 */
const savedBudget = {
  ...budget,
  cw_period_id: stored('cw_period', 'cw_period_id', { period_name: period }),
  cw_budget_id: budgetOf('浙江省区'),
}

/**
 * Entered in lines of three pages. It holds a product name but no product key, so the expectations
 * state the key separately.
 */
const purpose = { khdw: '市一医院', khdwlx: '三级医院', fwdx: '药剂科', fwnr: '产品介绍', cpmc: '儿科用药' }
/**
 * The same entries as typed procedure parameters. The key in_cpid stays at 0 because the input
 * gives just the name; the loan line, stored as a plain record, expects an empty text instead.
 */
const purposeParameters: Parameters = {
  in_khdw: ['varchar', '市一医院'],
  in_khdwlx: ['varchar', '三级医院'],
  in_fwdx: ['varchar', '药剂科'],
  in_fwnr: ['varchar', '产品介绍'],
  in_cpid: ['int', 0],
  in_cpmc: ['varchar', '儿科用药'],
}

/**
 * The amount is expected back as the text that was typed, not as a number. The date is sent with
 * hyphens, while the finance page shows it as 2026/12/30.
 */
const payment = { pay_flag: '银行转账', pay_je: '1860.5', pay_rq: '2026-12-30', pay_memo: '年底前付清' }
/**
 * Typed by hand on two claim pages. The travel claim picks a bank instead and gets the account
 * from the employee's stored data.
 */
const account = { bank_name: '工商银行', bank_kh_no: '622202', bank_kh_name: '陈晓雯' }
/**
 * Finds the stored account by its holder, so the travel claim can prove that picking a bank also
 * fills in the account number.
 */
const ownAccount = (column: string) => stored('pub_employee_pay', column, { bank_kh_name: '陈晓雯' })
/**
 * Belongs to the claim's header, but is entered on a later tab and saved by a button of its own,
 * after the claim exists.
 */
const deduction = { deduct_je: '12.5', use_memo: '超出标准' }

/**
 * The claims refer to their application by this caption, and the key below is found through it.
 */
const application = '浙江省区订货会费用申请'
/**
 * Sent as the claim's link to the application, and also the key of the application whose
 * approvestatus is set to -1 after the claim starts.
 */
const applicationKey = stored('oa_sp_v', 'sp_file_id', { sp_caption: application })
/**
 * Header input shared by both claim pages, although they send it in different shapes: procedure
 * parameters on one, a model on the other.
 */
const claim = { xglc: application, wipe_class: '部门', fee_wipe_no: 'BX-002', wipe_memo: '订货会已经结束' }
/**
 * A function because the first and second save differ in the claim's key alone: 0 while the claim
 * is new, then the key of the stored claim. The deduction is empty here since it is entered later
 * on its own tab.
 */
const claimParameters = (key: unknown): Parameters => ({
  in_oa_fee_apply_id: ['integer', applicationKey],
  in_oa_fee_wipe_id: ['integer', key],
  in_fee_wipe_no: ['varchar', 'BX-002'],
  in_wipe_class: ['varchar', '部门'],
  in_employee_id: ['integer', 0],
  in_employee_no: ['varchar', 'in_employee_no'],
  in_employee_name: ['varchar', 'in_employee_name'],
  in_employee_stationid: ['integer', 0],
  in_employee_stationname: ['varchar', 'in_employee_stationname'],
  in_employee_deptid: ['integer', 0],
  in_employee_deptname: ['varchar', 'in_employee_deptname'],
  in_wipe_memo: ['varchar', '订货会已经结束'],
  in_deduct_je: ['integer', ''],
})
/**
 * The line is not added by the test but edited, so it is found by its subject name among the
 * claim's rows.
 */
const claimedLine = (column: string) => newest('oa_fee_wipe_dtl', column, { km_name: '招待费' })
/**
 * The finance page sends the caption together with the application's key, so both are expected in
 * its model.
 */
const legacyClaim = { ...claim, oa_fee_apply_id: applicationKey }
/**
 * The four amounts all differ, so a value sent under the wrong column makes the test fail. On
 * qelfybx only the claimed amount is entered, and 580 is expected in the approved and actual
 * amounts too.
 */
const firstLine = {
  km_name: '招待费',
  apply_fee: '890',
  apply_wipe_je: '580',
  sp_wipe_je: '570',
  fact_hx_fee: '560',
  dtl_zy: '两次工作餐',
}

/**
 * The expense item is left out because it is picked, not typed, and is expected as a name plus a
 * key.
 */
const loan = { yj_je: '800', ...purpose, memo: '下月归还', use_memo: '场地押金' }

// Some expected values are worked out by the pages. The travel line totals 400.1 + 238.2 + 30 =
// 668.3, which is expected as a number while its typed parts remain texts. The application line
// asks for 2.1, within its limit of 2.5 × 0.9 = 2.25, and repeats that amount as in_sp_je. In an
// allocation line the 105 typed is also expected as in_fact_use_je. The order of steps matters
// where newest is used, as it refers to what earlier saves have stored.
testSaves({
  'qelfysq/Apply': {
    input: budget,
    expected: started(savedBudget),
    steps: [
      {
        addRow: '费用明细',
        input: {
          km_name: '陈列费',
          apply_num: '2.5',
          apply_dj: '0.9',
          apply_je: '2.1',
          mx_memo: '端架',
          ...purpose,
        },
        expected: called('pro_oa_fee_apply_dtl_edit', {
          in_oa_fee_apply_id: ['int', newest('oa_fee_apply')],
          in_oa_fee_apply_dtl_id: ['int', newest('oa_fee_apply_dtl')],
          in_cw_budget_dtl_id: ['int', display('cw_budget_dtl_id')],
          in_apply_num: ['int', '2.5'],
          in_apply_dj: ['int', '0.9'],
          in_apply_je: ['int', '2.1'],
          in_sp_je: ['int', '2.1'],
          in_km_je: ['int', display('km_je')],
          in_mx_memo: ['varchar', '端架'],
          ...purposeParameters,
        }),
      },
    ],
  },
  'qelfyft/Apply': {
    input: budget,
    expected: started(savedBudget),
    steps: [
      {
        addRow: '分摊明细',
        input: {
          fee_dep_name: '市场部',
          cw_budget_dtl_name: '培训费',
          fee_ft_je: '105',
          ft_zy: '讲师费',
          ...purpose,
        },
        expected: called('pro_oa_fee_ft_dtl_edit', {
          in_oa_fee_ft_dtl_id: ['int', newest('oa_fee_ft_dtl')],
          in_oa_fee_ft_id: ['int', newest('oa_fee_ft')],
          in_cw_budget_dtl_id: ['int', training('cw_budget_dtl_id')],
          in_fee_dep_id: ['int', budgetOf('市场部')],
          in_fee_dep_code: ['varchar', ''],
          in_fee_dep_name: ['varchar', '市场部'],
          in_ft_zy: ['varchar', '讲师费'],
          in_fee_ft_je: ['int', '105'],
          in_can_use_je: ['int', 0],
          in_km_je: ['int', training('can_apply_je')],
          in_apply_no_use_je: ['int', training('apply_no_use_je')],
          in_fact_use_je: ['int', '105'],
          in_cw_budget_dtl_name: ['varchar', '培训费'],
          ...purposeParameters,
        }),
      },
    ],
  },
  'qelclfbx/Apply': {
    input: {
      ...budget,
      cw_budget_dtl_name: '差旅费',
      trip_no: 'BX-001',
      trip_memo: '宁波',
      flow_archname: '浙江档案室',
    },
    expected: started({
      ...savedBudget,
      cw_budget_dtl_id: travel('cw_budget_dtl_id'),
      cw_budget_dtl_name: '差旅费',
      trip_no: 'BX-001',
      trip_memo: '宁波',
    }),
    steps: [
      {
        addRow: '行程明细',
        input: {
          start_area_name: '杭州市',
          end_area_name: '宁波市',
          start_date: '2026-12-20',
          end_date: '2026-12-22',
          trip_day_num: '1.5',
          stay_num: '0.5',
          stay_fee: '400.1',
          trip_fee: '238.2',
          addi_fee: '30',
          dtl_zy: '巡店',
        },
        expected: called(
          'pro_oa_fee_trip_dtl_edit',
          {
            in_cw_budget_dtl_id: ['int', travel('cw_budget_dtl_id')],
            in_oa_fee_trip_dtl_id: ['int', newest('oa_fee_trip_dtl')],
            in_oa_fee_trip_id: ['int', newest('oa_fee_trip')],
            in_start_area_no: ['varchar', '3301'],
            in_start_area_name: ['varchar', '杭州市'],
            in_end_area_no: ['varchar', '3302'],
            in_end_area_name: ['varchar', '宁波市'],
            in_start_date: ['datetime', '2026-12-20'],
            in_end_date: ['datetime', '2026-12-22'],
            in_trip_day_num: ['int', '1.5'],
            in_stay_num: ['int', '0.5'],
            in_stay_fee: ['decimal', '400.1'],
            in_trip_fee: ['decimal', '238.2'],
            in_addi_fee: ['decimal', '30'],
            in_dtl_wipe_fee: ['decimal', 668.3],
            in_dtl_zy: ['varchar', '巡店'],
          },
          { NotSaveUserInfo: true },
        ),
      },
      {
        addRow: '支付明细',
        input: { ...payment, bank_name: picked('工商银行', { bank_kh_name: '陈晓雯' }), pay_status: '未付' },
        expected: added(['oa_fee_trip_pay_dtl', 'oa_fee_trip_pay_id'], {
          oa_fee_trip_pay_id: 0,
          oa_fee_trip_id: newest('oa_fee_trip'),
          ...payment,
          bank_name: ownAccount('bank_name'),
          bank_kh_no: ownAccount('bank_kh_no'),
          bank_kh_name: '陈晓雯',
          pay_status: '未付',
        }),
      },
      {
        tab: '其它',
        input: deduction,
        button: 'updatekkbtn',
        expected: sentTo('record/update', {
          TableName: 'oa_fee_trip',
          PKFieldName: 'oa_fee_trip_id',
          buzpkid: newest('oa_fee_trip'),
          BuzJSON: deduction,
        }),
      },
    ],
  },
  'qelfeepay/Apply': {
    input: { flow_title: '十二月费用支付' },
    expected: started({}),
    steps: [
      {
        addRow: '费用明细',
        input: { fee_dep: '市场部', fee_item_name: '会议费', fee_je: '1200' },
        expected: added('oa_fee_sum_pay_dtl', {
          oa_fee_sum_pay_dtl_id: 0,
          oa_fee_sum_pay_id: newest('oa_fee_sum_pay'),
          fee_dep: '市场部',
          fee_item_name: '会议费',
          fee_je: '1200',
        }),
      },
      {
        addRow: '单据明细',
        input: { dj_lx: '合同', use_memo: '会议场地', ht_je: '3000.5' },
        expected: added('oa_fee_sum_pay_dj', {
          oa_fee_sum_pay_dj_id: 0,
          oa_fee_sum_pay_id: newest('oa_fee_sum_pay'),
          dj_lx: '合同',
          use_memo: '会议场地',
          ht_je: '3000.5',
        }),
      },
    ],
  },
  'qelfybx/Apply': {
    input: claim,
    expected: [
      startedWith(claimParameters(0)),
      sentTo('record/batchupdate', {
        BuzData: [
          change('oa_fee_apply', { approvestatus: -1 }, applicationKey),
          change('oa_fee_wipe', { oa_fee_apply_caption: application }),
        ],
      }),
    ],
    secondSave: called('pro_oa_fee_wipe_save', claimParameters(newest('oa_fee_wipe'))),
    steps: [
      {
        editRow: ['报销明细', '招待费'],
        input: { apply_wipe_je: '580', dtl_zy: '两次工作餐' },
        expected: called('pro_oa_fee_wipe_dtl_edit', {
          in_oa_fee_wipe_dtl_id: ['integer', claimedLine('oa_fee_wipe_dtl_id')],
          in_oa_fee_wipe_id: ['integer', newest('oa_fee_wipe')],
          in_oa_fee_apply_dtl_id: [
            'integer',
            stored('oa_fee_apply_dtl', 'oa_fee_apply_dtl_id', { mx_memo: '客户工作餐' }),
          ],
          in_dtl_zy: ['varchar', '两次工作餐'],
          in_cw_budget_dtl_id: ['integer', null],
          in_km_name: ['varchar', '招待费'],
          in_apply_fee: ['integer', 900],
          in_apply_wipe_je: ['integer', '580'],
          in_sp_wipe_je: ['integer', '580'],
          in_fact_hx_fee: ['integer', '580'],
        }),
      },
      {
        addRow: '支付明细',
        input: { ...payment, ...account },
        expected: added(
          ['oa_fee_wipe_pay_dtl', 'oa_fee_wipe_pay_id'],
          { oa_fee_wipe_id: newest('oa_fee_wipe'), ...payment, ...account },
          { NotSaveUserInfo: true },
        ),
      },
      { tab: '其它', input: deduction, button: 'edit-savebtn', expected: updated('oa_fee_wipe', deduction) },
    ],
  },
  'qeljksq/Apply': {
    input: { yj_memo: '预借会议场地费' },
    expected: started({ yj_memo: '预借会议场地费' }),
    steps: [
      {
        addRow: '借资明细',
        input: { ...loan, fyxm: picked('陈列费', budget) },
        expected: added('oa_fee_yj_dtl', {
          oa_fee_yj_dtl_id: 0,
          oa_fee_yj_id: newest('oa_fee_yj'),
          ...loan,
          fyxm: '陈列费',
          fyxm_id: display('cw_budget_dtl_id'),
          cpid: '',
          fee_item: '',
        }),
      },
    ],
  },
  'finance/fybxApply': {
    input: claim,
    expected: member(
      'finance/AddFYBX',
      legacyModel({ ...legacyClaim, buzPKID: noKey, deduct_je: '', use_memo: '' }),
    ),
    steps: [
      {
        editRow: ['报销明细', '招待费'],
        input: firstLine,
        expected: member('finance/FYBXDetailsEdit', {
          oa_fee_wipe_dtl_id: claimedLine('oa_fee_wipe_dtl_id'),
          ...firstLine,
        }),
      },
      {
        addRow: '支付明细',
        input: { ...payment, ...account },
        expected: member('finance/AddZFDetails', {
          oa_fee_wipe_pay_id: noKey,
          oa_fee_wipe_id: newest('first_fybx', 'buzPKID'),
          ...payment,
          ...account,
        }),
        expectedText: { pay_rq: '支付日期: 2026/12/30' },
      },
      {
        tab: '其它',
        input: deduction,
        button: 'saveother',
        expected: member(
          'finance/UpdateZFInfo',
          legacyModel({
            ...legacyClaim,
            ...deduction,
            buzPKID: newest('first_fybx', 'buzPKID'),
            isNew: false,
          }),
        ),
      },
    ],
  },
})
