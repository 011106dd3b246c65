/*
 * Loads the signed-in user's row of oa_employee_arch into an editable form and saves the listed
 * columns back. The employee_arch_id that loadInitial returns ties the page together: it is the
 * record's key, the parent of the family, work and study rows, and the argument of the procedure
 * behind the submit button. The person's name and numbers are shown or loaded but marked as not
 * saved, so a save leaves them out of the written columns.
 */
import { signedInUser } from '../../core/api/baseInfo'
import { newcommonOpeners } from '../../core/navigation/pickerOpeners'
import { callProcedure, rowsFrom } from '../../core/api/queries'
import { isMobileNumber } from '../../core/utils/values'
import { alert } from '../../platform/dialogs'
import {
  group,
  inTable,
  isEmptyOrZero,
  hiddenKey,
  picker,
  recordForm,
  recordRows,
  display,
  text,
} from '../engine'
import { areaCascade } from '../parts/areas'
import {
  basicChecks,
  contact,
  education,
  home,
  household,
  identity,
  remarks,
  salaryCard,
} from './parts/fields'
import { fileService } from './parts/fileServers'
import { papers } from './parts/papers'
import { familyRows, studyRows, workRows } from './parts/rows'
import { submitButton } from './parts/submission'

/**
 * The prefix becomes part of each column name: address('hj') covers hj_province, hj_city, hj_q,
 * hj_jd and hj_area_id. The street level names two columns, its text and its area id. The street
 * checks below test the id, so a street name with an empty or zero id doesn't pass.
 */
const address = <Of extends 'hj' | 'home'>(of: Of) =>
  areaCascade([
    ['省', `${of}_province`],
    ['市', `${of}_city`],
    ['区/县', `${of}_q`],
    ['街道', `${of}_jd`, `${of}_area_id`],
  ] as const)

/**
 * The three lists share this store, so their rows are all linked to the file by the same parent
 * column.
 */
const store = recordRows({
  parent: 'employee_arch_id',
  parentType: 'integer',
  author: { NotSaveUserInfo: true },
})
const relations = ['配偶', '儿子', '女儿', '父亲', '母亲', '其他', '祖父', '祖母', '岳父', '岳母']

/** The signed-in user's personal file. HR creates it; the user updates and submits it. */
export default recordForm({
  title: '档案',
  key: 'employee_arch_id',
  recordApi: inTable('oa_employee_arch', { keyless: true }),
  mayExist: true,
  async loadInitial({ api }) {
    const user = await signedInUser(api)
    if (!user) return
    const files = await rowsFrom(api, 'funclistquery_url2', 'GetOAEmployeeArchByUserID', [
      ['in_employee_no', 'varchar', user.employeeNO],
    ])
    // A failed lookup leaves files empty, hence the optional access. A first row whose
    // employee_arch_id is 0 or missing counts as no file.
    const file = files?.[0]
    // The name is required to save, but is read-only here.
    if (file?.employee_arch_id) return { ...file, employee_name: file.employee_name ?? user.employeeName }
    // An empty array is truthy, so the message appears when the lookup answered without a usable
    // file, but not when it gave no answer at all. The alert isn't awaited, so loading doesn't
    // wait for it to be dismissed.
    if (files) void alert('没有找到您的档案，请联系人事部门')
  },
  fields: {
    employee_arch_id: hiddenKey(0),
    employee_id: hiddenKey(0, { saved: false, loaded: true }),
    employee_name: display('姓名', { saved: false }),
    ...identity,
    employee_no: { ...identity.employee_no, saved: false, loaded: true },
    ...group('户籍', { ...household, ...address('hj') }),
    ...group('家庭住址', { ...address('home'), ...home }),
    ...group('联系方式', contact),
    ...group('学历', education),
    ...group('工资与社保', {
      ...salaryCard,
      sb_area: picker(
        '社保缴纳地',
        {
          opener: newcommonOpeners.opensbjnd,
          // The arguments are fixed, whatever the form holds. Of the result, toValues reads the
          // first entry and keeps its city.
          args: () => ['', '', false],
          toValues: ([{ city }]) => ({ sb_area: city }),
        },
        { control: 'seldep', allowTyping: () => true },
      ),
    }),
    ...remarks,
    ...papers(fileService),
  },
  // prettier-ignore
  columns: [
    'hj_province', 'hj_city', 'hj_q', 'hj_jd', 'hj_area_id',
    'home_province', 'home_city', 'home_q', 'home_jd', 'home_area_id',
    'sex', 'borth_date', 'borth_area', 'id_card', 'postcode', 'home_address', 'home_phone', 'work_phone',
    'mobile_phone', 'mobile_gk_flag', 'email', 'msn', 'qq', 'embrace', 'nation', 'edu_level', 'tech_kind',
    'specialty', 'school', 'grad_date', 'bank_name', 'bank_code', 'memo', 'zw_class', 'hj_area', 'id_card_xq',
    'id', 'sb_area', 'sb_pay', 'weixin', 'arch_status', 'employee_arch_id', 'subit_rq', 'sp_rq',
    'marriage_status', 'hj_xz',
  ],
  checks: [
    ...basicChecks,
    ['mobile_phone', '请录入手机号码信息！', (number) => !isMobileNumber(number)],
    ['email', '请录入电子邮箱信息！'],
    ['sb_pay', '请录入工资银行帐号信息！'],
    ['hj_jd', '请录入户籍所在街道！', (_, file) => isEmptyOrZero(file.hj_area_id)],
    ['home_jd', '请录入家庭住址所在街道！', (_, file) => isEmptyOrZero(file.home_area_id)],
  ],
  refused: { before: '保存主单数据失败,', prefer: 'errorMsgTxt' },
  lists: {
    familylist: familyRows(store, relations, {
      jl_id_card: text('身份证号'),
      man_gj: text('国籍', { initial: '中国' }),
    }),
    worklist: workRows(store),
    studylist: studyRows(store),
  },
  // The call is wrapped in a function so that form.key() is read when the procedure is called, not
  // when the buttons are built.
  actions: (form) => [
    submitButton(form, () =>
      callProcedure(form.api, 'pro_oa_employee_arch_yes', [
        ['in_employee_arch_id', 'integer', form.key()],
        ['in_status', 'integer', 1],
      ]),
    ),
  ],
  pages: { Apply: {} },
})
