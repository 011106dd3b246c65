/*
 * Fills both message services with sample correspondence. Letters are written with names, which
 * addMessages resolves to people before it sends them through Messages, the same path that users'
 * messages take. The read and favourite marks are set afterwards on the recipient rows that send
 * returns, because a message starts out unread and unmarked.
 */
import { inDays } from '../../server/dates'
import type { Files } from '../../server/files'
import type { Person } from '../../server/people'
import type { Tables } from '../../server/tables'
import { Messages, type MessageService } from './store'

/**
 * What the recipients did with a message; a letter without a state counts as read.
 */
type State = 'new' | 'read' | 'favourite'

/** Each message's text, sender, recipients, age in days, and what the recipients did with it. */
const letters: Record<MessageService, [from: string, to: string[], content: string, days: number, State?][]> =
  {
    oa_chat: [
      [
        '王建国',
        ['陈晓雯', '吴俊杰', '郑雅琴'],
        '本周五下午两点开大区例会，请提前准备本周的拜访情况和下周计划。\n地点：三楼小会议室',
        -1,
        'new',
      ],
      [
        '李静',
        ['陈晓雯', '王建国', '周敏', '吴俊杰'],
        '本月考勤将在<b>月底</b>封账，有漏签的同事请尽快提交考勤申诉。',
        -1,
        'new',
      ],
      ['周敏', ['陈晓雯', '王建国'], '重点连锁的陈列照片请在周三之前发给我，门店名单见附件。', -1, 'new'],
      ['陈晓雯', ['王建国'], '王经理，滨江新开的那家连锁药店今天谈下来了，明天补签协议。', -1, 'new'],
      ['陈晓雯', ['李静'], '李老师，上周三忘记签退，考勤申诉已经提交，麻烦看一下。', -2],
      ['曹磊', ['陈晓雯', '吴俊杰', '王建国'], '新版产品手册已经寄出，收到后请告诉我数量。', -3, 'favourite'],
      [
        '韩丽华',
        ['陈晓雯', '王建国'],
        '差旅发票请在出差结束后十五天内交到财务，逾期不能报销。',
        -4,
        'favourite',
      ],
      ['吴俊杰', ['陈晓雯'], '宁波这边的促销海报还有多余的，需要的话我寄给你。', -5],
      ['王建国', ['陈晓雯'], '上周的拜访记录写得很清楚，继续保持。', -6],
      ['许文婷', ['陈晓雯', '王建国', '周敏'], '下月的学术活动方案已经定稿，请各区域报参会人数。', -7],
      ['高秀兰', ['陈晓雯', '李静', '王建国'], '办公用品已经到货，请到前台领取。', -8],
      ['王建国', ['陈晓雯', '吴俊杰'], '请把本月的终端进货数据再核对一遍。', -9],
      ['李静', ['陈晓雯'], '你的年假还有五天，请合理安排。', -11],
      ['邓可欣', ['陈晓雯', '郑雅琴'], '陈列大赛的评选结果出来了，恭喜杭州获得第二名！', -13],
      ['周敏', ['陈晓雯', '王建国'], '季度经营分析会的材料已收到，谢谢。', -15],
      ['魏建平', ['陈晓雯'], '经销商的对账单已经寄出，请留意查收。', -18],
    ],
    netcall: [
      ['罗天宇', ['陈晓雯', '王建国', '周敏'], '本周六机房检修，旧系统上午暂停使用。', -1, 'new'],
      ['秦浩', ['陈晓雯'], '你上月的借资还有一笔没有冲销，请核对附件中的明细。', -2, 'new'],
      ['陈晓雯', ['秦浩'], '收到，我核对后回复你。', -2],
      ['高秀兰', ['陈晓雯', '李静'], '名片已经印好，请到行政部领取。', -6, 'favourite'],
      ['姜海燕', ['陈晓雯'], '华东区的发货单已经录入。', -9],
    ],
  }

/**
 * A small CSV file, made anew for each message that needs one.
 */
const attachment = () =>
  new Blob(['名称,金额\n滨江大药房,1200\n西湖连锁总店,860\n'], { type: 'text/csv;charset=utf-8' })

/** Fills the message boxes. */
export function addMessages(tables: Tables, people: Person[], files: Files): void {
  for (const service of ['oa_chat', 'netcall'] as const) {
    const messages = new Messages(tables, service)
    letters[service].forEach(([from, to, content, days, state = 'read'], at) => {
      // An unknown sender stops the seeding with an error, whereas a recipient's name that matches
      // nobody is simply left out by the filter below.
      const sender = people.find(({ employee_name }) => employee_name === from)
      if (!sender) throw new Error(`没有员工${from}`)
      // The text decides about the attachment: a letter that mentions 附件 gets the file, so its
      // wording and its files agree.
      const file = content.includes('附件') && files.keep(attachment(), '明细.csv')
      // The last argument of inDays falls as the position rises, 55 for the first letter and 54
      // for the second. Letters of the same day thus keep the order written above when a list
      // shows the newest first.
      const rows = messages.send(
        sender,
        {
          content,
          receivers: people.filter(({ employee_name }) => to.includes(employee_name)),
          files: file ? [{ mediaID: file.file_id, fileName: file.file_realname }] : [],
        },
        inDays(days, 8, 55 - at),
      )
      // One state applies to all recipients of the letter. A favourite is also read, since isread
      // is false for new letters alone.
      for (const row of rows)
        Object.assign(row, { isread: state !== 'new', iscollecting: state === 'favourite' })
    })
  }
}
