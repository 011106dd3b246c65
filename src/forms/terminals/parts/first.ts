import { firstClasses } from '../../../core/firstlookups'
import { choice } from '../../engine'

/** What the terminal requests of the first generation share. */

export const withoutRows = '请填写申请明细！'

const GetZDLX = () => firstClasses('XS|KHLX')

export const terminalType = (missing?: string) =>
  choice('终端类型：', { rows: GetZDLX, keepsText: true, control: 'zdlxpicker', missing })
