import { textarea, hidden, custom, display } from '../../engine'
import MessageContent from './MessageContent.vue'

/** Fields shared by the legacy and second-generation forms. */

export const suggestion = {
  wd_memo: textarea('具体问题及机会', { required: '具体问题及机会不能为空，请填写!' }),
  suggest_memo: textarea('相关建议', { required: '相关建议内容不能为空，请填写!' }),
}

export const hotline = { lx_memo: textarea('举报内容', { required: '举报内容不能为空，请填写!' }) }

export const requestText = textarea('申请内容', { required: '请填写申请内容！' })

/** A portal message that waits to be published, with the legacy field names. */
export const message = {
  MsgTitle: display('信息标题'),
  PortalMainTypeID: hidden(''),
  PortalMainTypeName: display('信息主类型'),
  PortalSubTypeID: hidden(''),
  PortalSubTypeName: display('信息子类型'),
  StringReadScopes: display('查看范围'),
  MsgContent: custom(MessageContent, '', { group: '发布内容' }),
}
