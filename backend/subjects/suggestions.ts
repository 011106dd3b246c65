/*
 * Declares the flows and modules for suggestions, the hotline, publishing and free requests. Most
 * of it is data for the shared workflow and legacy actions. The one step with logic of its own is
 * publish, which the flow 2206 names as its handler for approval and which completes the message
 * in place.
 */
import { timeText } from '../server/dates'
import { add, load, update } from '../server/legacy/module'
import type { Subject } from '../server/subject'
import type { Row, Tables } from '../server/tables'
import {
  approval,
  departments,
  freeChain,
  ownChain,
  provinceManager,
  usualChain,
} from '../server/workflow/approvalChains'
import { ownReport } from '../server/workflow/ownReport'
import { flowsOf } from '../server/workflow/versions'

/**
 * Supplies the settings of the flow 2204 by a spread, and its save is also registered as the
 * function pro_oa_love_edit1, so both ways of saving share these parameters.
 */
const love = ownReport('oa_love', 'qellove', {
  in_suggest_dep_id: 'int',
  in_suggest_dep_name: 'varchar',
  in_suggest_memo: 'varchar',
  in_question_memo: 'varchar',
})

const staffOffice = approval('人事审批', '人事专员')
const hotlineChain = [[approval('总经理审批', '省区经理')]]
/**
 * The staff office comes first here, but last in the flow 2203, where the departments precede it.
 * The flow 2206 and the module xxfb share this chain.
 */
const publishingChain = [[staffOffice], [provinceManager]]

/** An approved message gets the columns that the notice lists need. */
function publish(message: Row, tables: Tables) {
  // The title and content are copied to the new names while the old columns remain. The type is
  // looked up by its name, and maintype_id is undefined if no type has it. The date is the moment
  // when publish runs, not when the message was written.
  Object.assign(message, {
    maintype_id: tables.find('portal_msg_maintype', 'maintype_name', String(message.portalmaintypename))
      ?.maintype_id,
    msg_title: message.msgtitle,
    msg_content: message.msgcontent,
    make_date: timeText(new Date()),
    add_pdf_watermarker: 0,
  })
}

/**
 * Shared by the modules suggest and zjllx. The module qssq has the same three actions under other
 * names, and xxfb can only load.
 */
const actions = { getdetail: load, addMainInfo: add, updateMainInfo: update }

/** Suggestions, the hotline, publishing and requests in free form. */
export default {
  flows: [
    ...flowsOf('行政相关', freeChain, [
      { id: 2201, name: '自定义审批', table: 'oa_xs_zdy', folder: 'qelqssq' },
    ]),
    ...flowsOf('行政相关', usualChain, [
      { id: 2202, name: '建议提报表', table: 'oa_suggest', folder: 'qelsuggest' },
    ]),
    ...flowsOf(
      '行政相关',
      [[departments], [staffOffice]],
      [{ id: 2203, name: '建议采纳', table: 'oa_suggest', folder: 'qeljycn' }],
    ),
    ...flowsOf('行政相关', ownChain, [{ id: 2204, name: '爱心贡献', ...love }]),
    ...flowsOf('行政相关', hotlineChain, [
      { id: 2205, name: '总经理热线', table: 'oa_zjllx', folder: 'qelzjllx' },
    ]),
    ...flowsOf('行政相关', publishingChain, [
      {
        id: 2206,
        name: '信息发布',
        table: 'oa_portal_msg',
        key: 'msgid',
        folder: 'qelxxfbsp',
        onlyIn: 'views',
        pages: ['Examine', 'Examine'],
        startsElsewhere: true,
        onApproved: publish,
      },
    ]),
  ],
  functions: { pro_oa_love_edit1: love.save },
  modules: [
    {
      controller: 'suggest',
      title: '建议提报',
      appTID: 'QEL_TESBO_YX_SUGGEST',
      table: 'oa_suggest',
      key: 'oa_suggest_id',
      actions,
    },
    {
      controller: 'zjllx',
      title: '总经理热线',
      appTID: 'QEL_TESBO_YX_ZJLLX',
      table: 'oa_zjllx',
      key: 'oa_zjllx_id',
      actions,
      approvalChain: hotlineChain,
    },
    {
      controller: 'qssq',
      title: '自定义审批',
      appTID: 'QEL_TESBO_YX_ZDYQS',
      table: 'first_qssq',
      key: 'qsid',
      actions: { getdetail: load, SaveMainInfo: add, UpdateMainInfo: update },
    },
    {
      controller: 'xxfb',
      title: '信息发布',
      appTID: 'QEL_TESBO_XXFB_XXFB',
      table: 'first_xxfb',
      key: 'buzPKID',
      actions: { getdetail: load },
      approvalChain: publishingChain,
    },
  ],
} satisfies Subject
