/*
 * Gives the legacy terminal forms one message for missing rows and a type choice fed by the legacy
 * lookup.
 */
import { legacyClasses } from '../../../core/legacy/lookups'
import { choice } from '../../engine'

/** Shared by the legacy terminal requests. */

export const withoutRows = '请填写申请明细！'

const GetZDLX = () => legacyClasses('XS|KHLX')

export const terminalType = (required?: string) =>
  choice('终端类型：', { items: GetZDLX, storesText: true, control: 'zdlxpicker', required })
