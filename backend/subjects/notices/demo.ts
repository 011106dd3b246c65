/*
 * Publishes the sample notices, grouped by main type. publishNotices first creates the type and
 * then its notices, which refer to it by key; the attachments come last, because they are filed
 * under the notice's own key. Position within a group stands for age, and decides both the date
 * and whether the notice has been read.
 */
import { inDays, timeText } from '../../server/dates'
import type { Files } from '../../server/files'
import type { Person } from '../../server/people'
import type { Tables } from '../../server/tables'
import { pdfOf } from './documents'
import { markRead } from './store'

/**
 * Content is HTML. For a document the h3 headings matter beyond their looks, as pages are divided
 * there.
 */
interface Notice {
  title: string
  content: string
  /** Published as a document; each of its headings begins a page. */
  isDocument?: boolean
  /** The name of an attached document. */
  attachment?: string
}

/** The published notices by main type, newest first. */
const notices: Record<string, Notice[]> = {
  公司新闻: [
    {
      title: '华东区域季度经营分析会在杭州召开',
      content:
        '<p>华东区域季度经营分析会日前在杭州召开，浙江、江苏两个省区汇报了本季度的终端覆盖和重点产品进展。</p><p>会议要求各大区把拜访质量放在首位，做好重点连锁的陈列和动销。</p>',
    },
    {
      title: '公司通过药品经营质量管理规范复查',
      content: '<p>检查组对仓储、运输和计算机系统进行了为期两天的现场检查，公司顺利通过复查。</p>',
    },
    {
      title: '新员工入职培训圆满结束',
      content: '<p>本期共有十八名新同事参加培训，内容包括产品知识、合规要求和移动办公的使用。</p>',
    },
  ],
  通知公告: [
    {
      title: '关于规范外出和出差申请的通知',
      content:
        '<p>各部门：</p><p>外出应在当天出发前提交外出申请，出差应至少提前一天提交出差申请，并如实填写事由。未经审批的外出按缺勤处理。</p><table><tr><th>事项</th><th>提交时间</th><th>审批人</th></tr><tr><td>外出</td><td>当天出发前</td><td>直接上级</td></tr><tr><td>出差</td><td>至少提前一天</td><td>直接上级、省区经理</td></tr></table><p>人事行政部</p>',
      attachment: '外出和出差申请填写说明.pdf',
    },
    {
      title: '关于年假使用的提醒',
      content: '<p>请各位同事合理安排年假，三天及以上的年假须提前一周申请。</p>',
    },
    {
      title: '办公区消防演练安排',
      content: '<p>本周五下午三点进行消防演练，请听到警报后按疏散路线到一楼广场集合。</p>',
    },
  ],
  制度文件: [
    {
      title: '终端拜访管理规程',
      isDocument: true,
      content: `
        <h3>第一章　总则</h3>
        <p>第一条　为规范销售人员的终端拜访，提高拜访质量，制定本规程。</p>
        <p>第二条　本规程适用于各省区的销售代表、大区经理和省区经理。</p>
        <p>第三条　拜访应当真实、合规，不得以任何形式给予医务人员和药店人员不正当利益。</p>
        <h3>第二章　拜访计划和记录</h3>
        <p>第四条　销售代表应在每周五下班前提交下周的拜访计划，由大区经理在周一上午审批。</p>
        <p>第五条　到达终端后应在现场签到，离开时填写拜访结果。陈列、缺货和竞品情况应附照片。</p>
        <p>第六条　因故不能按计划拜访的，应在当天说明原因并改期。</p>
        <h3>第三章　检查和考核</h3>
        <p>第七条　大区经理每月协访每名销售代表不少于两天，并当面反馈。</p>
        <p>第八条　拜访计划的完成情况计入月度绩效。虚假拜访一经查实，当月绩效为零。</p>
        <p>第九条　本规程自发布之日起施行，由人事行政部负责解释。</p>`,
      attachment: '终端拜访记录填写范例.pdf',
    },
    {
      title: '考勤管理制度（修订）',
      content:
        '<p>上班时间为九点，下班时间为十七点三十分。忘记签到或签退的，应在三个工作日内提交考勤申诉。</p>',
    },
    { title: '差旅费用管理办法', content: '<p>差旅费用凭发票在出差结束后十五天内报销。</p>' },
  ],
}

/** The kinds under which the pages of the two generations look for a notice's attachments. */
const attachmentKinds = ['信息发布', '信息发布申请']

/** Publishes the notices; the older ones have been read by everybody. */
export function publishNotices(tables: Tables, people: Person[], files: Files): void {
  for (const [maintype_name, published] of Object.entries(notices)) {
    // The key that insert assigns links the notices to their type; a notice without one would not
    // count as published.
    const { maintype_id = null } = tables.insert('portal_msg_maintype', 'maintype_id', { maintype_name })
    published.forEach(({ title: msg_title, content: msg_content, isDocument, attachment }, at) => {
      // Each position is six days older than the one before: the first notice of a type is dated 2
      // days back, the second 8 and the third 14. add_pdf_watermarker tells documents from notices
      // shown as plain text.
      const notice = tables.insert('oa_portal_msg', 'msgid', {
        maintype_id,
        msg_title,
        msg_content,
        make_date: timeText(inDays(-2 - at * 6, 10, 15)),
        make_man: '高秀兰',
        add_pdf_watermarker: isDocument ? 1 : 0,
      })
      // From the third notice of a type onwards there is a read mark for each person, so the first
      // two start as unread for everybody.
      if (at > 1) for (const person of people) markRead(tables, notice, person)
      // Ends the work for this notice alone; the loop goes on with the next.
      if (!attachment) return
      // The file is kept once under each kind, because a search by one form_type would not find a
      // file kept under the other.
      for (const form_type of attachmentKinds) {
        // form_id is text here although msgid is the key of a row, hence the conversion.
        const owner = { form_id: String(notice.msgid), form_type, file_clienttype: 1 }
        // The attachment's content is made from the notice itself; the file name comes from the
        // list above.
        files.keep(pdfOf(notice), attachment, owner)
      }
    })
  }
}
