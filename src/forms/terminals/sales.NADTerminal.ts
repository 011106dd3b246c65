/*
 * Builds the legacy terminal change form: a header with the representative and the effective date,
 * and a list of terminals stored through the `nadt` controller. The rows carry the header's
 * `gwzd_change_id`. The applicant's page refuses `next` while there are no rows and shows the same
 * message for an unsaved request. The approver's page is locked throughout and adds no row check
 * of its own.
 */
import { commonOpeners } from '../../core/navigation/pickerOpeners'
import {
  textarea,
  choice,
  controllerRows,
  date,
  employee,
  legacyHeaderChecks,
  legacyForm,
  requireRows,
  hiddenKey,
  picker,
  rowList,
  terminal,
  text,
} from '../engine'
import { terminalType, withoutRows } from './parts/legacy'

/**
 * The chosen word itself is what gets sent, so `gl_flag` arrives as 否 and not as a number or a
 * boolean.
 */
const yesOrNo = (label: string, control: string) => choice(label, { items: ['是', '否'], control })

/**
 * With `updateChecks` an edited row must pass the same required fields as a new one; clearing the
 * address in an edit is refused. The list's name recurs in `embedded`, in the form's `lists` and
 * in `requireRows`, so rename them together.
 */
const zhongduanlist = rowList({
  title: '申请明细',
  table: 'gwzd_change_dtl',
  controls: ['addzhongd', 'concel', 'save'],
  updateChecks: true,
  fields: {
    ...terminal(
      '终端名称：',
      { unit_name: 'unit_name', unit_id: 'unit_id' },
      {
        legacy: true,
        control: 'zdmc',
        noKey: 0,
        // Takes the owner's `curUserStations`, unlike the area picker below, which passes the
        // single `in_dep_station_id`.
        post: ({ owner }) => owner.curUserStations,
        required: '终端名称不能为空！',
      },
    ),
    change_lx: choice('变更类型：', { items: ['新增', '删除'], control: 'changelxpicker' }),
    unit_address: text('终端地址：', { required: '终端地址不能为空！' }),
    area_id: hiddenKey(0),
    area_name: picker(
      '地区：',
      {
        opener: commonOpeners.openmCtr009,
        args: (_, { owner }) => ['dqxz', 0, owner.in_dep_station_id],
        // The area's number becomes the key under another name: picking `area_no` 3301 with 杭州市
        // stores `area_id` 3301 beside the name.
        toValues: ([{ area_no, area_name }]) => ({ area_id: area_no, area_name }),
      },
      { control: 'dqxz', required: '地区不能为空！' },
    ),
    zd_lx: terminalType('终端类型不能为空！'),
    gl_flag: yesOrNo('是否公立：', 'glpicker'),
    sb_flag: yesOrNo('是否医保：', 'ybpicker'),
    man_num: text('员工人数：', { keyboard: 'numeric' }),
    zd_num: text('终端数量：', { keyboard: 'numeric' }),
    yyh: text('营业额：', { keyboard: 'decimal' }),
    change_reason: textarea('变更原因：', { required: '变更原因不能为空！' }),
    examen_path: text('调查途径：', { required: '调查途径不能为空！' }),
  },
  store: controllerRows('nadt', {
    parent: 'gwzd_change_id',
    embedded: 'zhongduanlist',
    list: ['GetNADTerminalDetails', (gwzd_change_id) => ({ gwzd_change_id })],
    add: ['NADTerminalDetailsNew'],
    update: ['NADTerminalDetailsEdit'],
    remove: ['NADTerminalDetailsDel', ['gwzd_change_id', 'gwzd_change_dtl_id']],
  }),
})

/** 终端变更 on the legacy server: adds or removes terminals of a representative's post from a given date. */
export default legacyForm({
  title: '终端变更',
  flow: 'QEL_TESBO_YX_ZDBG',
  controller: 'nadt',
  members: { load: 'getxzscinfo', add: 'AddNADTerminal', update: 'UpdateNADTerminal' },
  key: 'gwzd_change_id',
  log: 'bdlx_yx_xzsczd_logBuztype',
  fileKind: '新增删除终端',
  saveControl: 'zhongduanmingxibtn',
  fields: {
    ...employee(
      '商务代表：',
      { dep_station_memo: 'dep_station_memo', dep_station_id: 'dep_station_id' },
      { legacy: true, control: 'swdb' },
    ),
    effect_date: date('生效日期：', { control: 'sxdtpicker' }),
  },
  checks: legacyHeaderChecks,
  lists: { zhongduanlist },
  pages: {
    NADTerminal: {
      omit: ['in_sp_man'],
      unsavedMessage: withoutRows,
      before: { next: requireRows('zhongduanlist', withoutRows) },
    },
    NADTerminalApprove: { approves: true, lock: 'always' },
  },
})
