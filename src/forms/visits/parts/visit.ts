import type { Row } from '../../../core/api/answers'
import { day, formatDate, today } from '../../../core/utils/dates'
import { newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import type { TypeName } from '../../../core/api/procedures'
import { reportValidity, validationErrors } from '../../../fields/checks'
import { during } from '../../../platform/dialogs'
import {
  blocked,
  textarea,
  choice,
  date,
  group,
  isEmpty,
  hidden,
  lookup,
  position,
  rowPicker,
  display,
  terminal,
  text,
  type Form,
} from '../../engine'
import { gps } from '../../parts/place'
import {
  fetchDepartmentCode,
  isMedical,
  typesClient,
  typesTerminal,
  visitsForGoals,
  type QueryOptions,
} from './department'
import { requirePhoto, scanReminder } from './ending'

/** Where the visitor is; a visit reopened without a position is located then. */
export const visitPlace = (options?: Parameters<typeof position>[1]) =>
  position(gps, { locateOnOpen: true, noAddress: '空', ...options })

/** Where the visitor is, and whom they meet there. */
export const meeting = {
  /** The code of the visitor's department; null until it is known. */
  out_is: hidden<number | null>(null, { saved: false }),
  ...terminal(
    '终端名称',
    { unit_name: 'unit_name', unit_id: 'unit_id', unit_lx: 'cur_level' },
    {
      opener: 'openmCtr048',
      control: 'zdmc',
      box: 'bfdx',
      allowTyping: typesTerminal,
      emptyValues: { unit_id: 0 },
      // A type and a picked client belong to their terminal; a typed client belongs to none.
      resets: ({ client_id }) => ({
        unit_lx: '',
        unit_lx_name: '',
        ...(Number(client_id) ? { client_name: '', client_id: 0 } : {}),
      }),
      noKey: 0,
    },
  ),
  unit_lx: lookup('客户类型', 'GetKHLX', { control: 'zdpicker' }),
  unit_lx_name: display('终端类型', { saved: false, loaded: true }),
  ...rowPicker(
    '拜访客户',
    { client_name: 'client_name', client_id: 'client_id' },
    {
      opener: newcommonOpeners.MyBFKHSelect,
      precondition: ({ unit_name }) => !unit_name && '请选择终端名称！',
      args: ({ unit_id, employeeStationID }) => [1, 0, unit_id, employeeStationID],
    },
    { control: 'khmc', box: 'bfdx1', allowTyping: typesClient, emptyValues: { client_id: 0 }, noKey: 0 },
  ),
  // The server sets the date; it is editable only if missing.
  visit_time: date('拜访日期', {
    initial: today,
    saved: false,
    loaded: true,
    readonly: ({ visit_time }) => !!visit_time,
  }),
  ...visitPlace(),
}

export const visitType = { visit_way: choice('拜访形式', { items: ['日访', '夜访', '家访', '聚餐'] }) }

export const resultCaption = { caption: (record: Row) => visitsForGoals(record) && '目标达成情况' }

export const findings = group('拜访情况', {
  visit_result: textarea('拜访成果：', resultCaption),
  client_idea: textarea('客户异议：'),
  market_memo: textarea('市场信息：'),
  unit_mb: text('终端目标：'),
})

const checks = [
  ['client_name', '请选择拜访客户姓名！', (name: unknown, record: Row) => isMedical(record) && isEmpty(name)],
  ['visit_result', '请填写拜访成果！'],
  ['unit_name', '请选择终端名称！', (name: unknown, { out_is }: Row) => out_is !== null && isEmpty(name)],
  ['visit_time', '请填写拜访日期！'],
  ['client_idea', '请填写客户异议!'],
  ['market_memo', '请填写市场信息!'],
] as const

/** The rules depend on the department, so a save asks again for a code that got lost. */
const requireDepartment = (queryOptions: QueryOptions) => async (form: Form) => {
  const { record, formState, definition } = form
  if (record.out_is !== null) return
  if ((await during('保存中...', () => fetchDepartmentCode(form, queryOptions))) === 'lost') return blocked
  const errors = validationErrors(definition.fields, definition.checks ?? [], formState, form)
  return !(await reportValidity(formState, errors)) && blocked
}

/** The coordinates are declared as integers, but still keep their decimals. */
const columnsWith = (integer: TypeName) =>
  ({
    oa_client_visit_id: integer,
    visit_start_time: 'datetime',
    visit_end_time: 'datetime',
    dep_station_id: integer,
    dep_station_memo: 'varchar',
    dep_id: integer,
    dep_name: 'varchar',
    unit_id: integer,
    unit_name: 'varchar',
    unit_lx: 'varchar',
    client_name: 'varchar',
    visit_result: 'varchar',
    client_idea: 'varchar',
    market_memo: 'varchar',
    gps_address: 'varchar',
    gps_jd: integer,
    gps_wd: integer,
    unit_mb: 'varchar',
    client_id: integer,
    employee_id: integer,
    employee_name: 'varchar',
    employee_no: 'varchar',
  }) as const

function visitTimes() {
  const now = formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss')
  return { visit_start_time: now, visit_end_time: now }
}

/** The server may store a visit without its date, which a save requires but doesn't send. */
const completeDate = ({ record }: Form) => (record.visit_time ||= day(record.applyTime))

/** A camera button with the photo count, always in reach on a long page since ending the visit needs a photo. */
function takePhoto({ files, locked }: Form) {
  const count = files?.items.value.length
  const label = count ? `拍照(${count})` : '拍照'
  return !locked.value.files && { id: 'takephoto', label, run: () => files?.add?.() }
}

/** Options shared by all visit forms. `texts` are the extra text columns that a module saves. */
export function visit(
  texts: readonly string[] = [],
  queryOptions: QueryOptions = { integer: 'integer', url: 'funcsinglequery_url' },
) {
  return {
    title: '客户拜访',
    table: 'oa_client_visit',
    procedure: {
      name: 'pro_oa_client_visit_edit',
      columns: {
        ...columnsWith(queryOptions.integer),
        ...Object.fromEntries(texts.map((name) => [name, 'varchar' as const])),
      },
    },
    extraColumns: visitTimes,
    checks,
    messages: { saved: 'alert', refused: 'errorMsg' },
    onePage: true,
    labels: { files: '拜访照片' },
    photos: { stamp: gps.address, gallery: false },
    actions: (form: Form) => [takePhoto(form)],
    lock: 'ended',
    derive: completeDate,
    async onLoad(form: Form) {
      completeDate(form)
      await fetchDepartmentCode(form, queryOptions)
    },
    next: { to: 'applicant', label: '结束拜访' },
    before: { save: requireDepartment(queryOptions), next: requirePhoto(queryOptions) },
    alwaysSaveBefore: ['next'],
    afterNext: scanReminder(queryOptions),
    pages: { Apply: {} },
  } as const
}
