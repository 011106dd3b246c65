/*
 * Defines the field groups of a personal file and the checks made before it is saved. Forms spread
 * the groups into their fields, so a key used in two of them would overwrite the earlier field.
 * The checks refer to fields by name, so renaming a field means changing its check too.
 */
import { textarea, choice, date, hiddenKey, display, text, checkbox } from '../../engine'

/**
 * Converting to text first makes the number 0 and the text 0 both give 未办. Likewise 5 gives 退回,
 * and other values such as 1 give 已办.
 */
const statusText = (status: unknown) => ({ 0: '未办', 5: '退回' })[String(status)] ?? '已办'

export const identity = {
  employee_no: display('工号'),
  arch_status: display('档案状态', { initial: 0, format: statusText }),
  sex: choice('性别', { items: ['男性', '女性', '不详'] }),
  embrace: choice('政治面貌', {
    items: [
      '共产党员',
      '群众',
      '共青团员',
      '中国国民党革命委员会',
      '九三学社',
      '中国民主建国会',
      '中国民主促进会',
      '中国农工民主党',
      '中国致公党',
      '中国民主同盟',
    ],
  }),
  nation: text('民族'),
  borth_date: date('出生日期'),
  borth_area: text('籍贯'),
  marriage_status: choice('婚姻状况', { items: ['已婚', '未婚', '离异', '丧偶'] }),
  id_card: text('身份证号'),
  id_card_xq: date('身份证有效期至'),
}

export const household = {
  hj_xz: choice('户籍性质', { items: ['城镇', '农村'] }),
  hj_area: text('户籍所在地'),
}

export const home = {
  home_address: textarea('家庭地址'),
  postcode: text('邮政编码', { keyboard: 'numeric' }),
}

/**
 * Of these, basicChecks requires only mobile_phone.
 */
export const contact = {
  mobile_phone: text('手机号码', { keyboard: 'tel' }),
  mobile_gk_flag: checkbox('公开手机号'),
  email: text('电子邮箱', { keyboard: 'email' }),
  home_phone: text('家庭电话', { keyboard: 'tel' }),
  work_phone: text('办公电话', { keyboard: 'tel' }),
  weixin: text('微信'),
  qq: text('QQ'),
  msn: text('MSN'),
}

export const education = {
  edu_level: choice('最高学历', { items: ['博士', '硕士', '本科', '大专', '中专', '高中', '初中', '无'] }),
  school: text('毕业学校'),
  specialty: text('所学专业'),
  grad_date: date('毕业时间'),
  tech_kind: text('职称类别'),
  zw_class: text('职务类别'),
}

/**
 * The account number is not in basicChecks; a page that requires it adds its own check, as the
 * legacy page does.
 */
export const salaryCard = {
  bank_name: text('工资卡所在银行'),
  sb_pay: text('工资银行帐号', { keyboard: 'numeric' }),
  bank_code: text('银行代码'),
}

/**
 * The last three are not shown to the user but remain part of the record.
 */
export const remarks = {
  memo: textarea('备注'),
  id: hiddenKey(0),
  subit_rq: hiddenKey(),
  sp_rq: hiddenKey(),
}

/** The first checks of a save, shared by the legacy and second-generation pages. */
export const basicChecks = [
  ['employee_name', '请录入姓名！'],
  ['sex', '请选择性别！'],
  ['embrace', '请录入政治面貌！'],
  ['nation', '请录入民族！'],
  ['borth_date', '请选择出生日期！'],
  ['borth_area', '请录入籍贯！'],
  ['hj_xz', '请选择户籍性质！'],
  ['hj_area', '请录入户籍所在地！'],
  ['bank_name', '请录入工资卡所在银行！'],
  ['id_card', '请录入身份证号！'],
  ['id_card_xq', '请录入身份证号有效期至！'],
  ['home_address', '请录入家底地址信息！'],
  ['edu_level', '请录入最高学历信息！'],
  ['school', '请录入毕业学校！'],
  ['grad_date', '请选择毕业时间！'],
  ['mobile_phone', '请录入手机号码信息！'],
] as const
