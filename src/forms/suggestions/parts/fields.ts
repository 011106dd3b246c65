import { area, kept, own, shown } from '../../engine'
import MessageContent from './MessageContent.vue'

/** The fields that the forms of both generations share. */

export const suggestion = {
  wd_memo: area('具体问题及机会', { missing: '具体问题及机会不能为空，请填写!' }),
  suggest_memo: area('相关建议', { missing: '相关建议内容不能为空，请填写!' }),
}

export const hotline = { lx_memo: area('举报内容', { missing: '举报内容不能为空，请填写!' }) }

export const requestText = area('申请内容', { missing: '请填写申请内容！' })

/** A portal message that waits to be published, as the first generation spells it. */
export const message = {
  MsgTitle: shown('信息标题'),
  PortalMainTypeID: kept(''),
  PortalMainTypeName: shown('信息主类型'),
  PortalSubTypeID: kept(''),
  PortalSubTypeName: shown('信息子类型'),
  StringReadScopes: shown('查看范围'),
  MsgContent: own(MessageContent, '', { group: '发布内容' }),
}
