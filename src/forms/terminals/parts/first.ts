import { firstClasses } from '../../../core/firstlookups'
import { commonOpeners } from '../../../core/pickeropeners'
import { choice, picked } from '../../engine'

/** What the terminal requests of the first generation share. */

export const withoutRows = '请填写申请明细！'

const GetZDLX = () => firstClasses('XS|KHLX')

export const terminalType = (missing?: string) =>
  choice('终端类型：', { rows: GetZDLX, keepsText: true, control: 'zdlxpicker', missing })

/** The post of the business representative whom a request concerns; `name` is the field that shows it. */
export const representative = <Name extends string>(name: Name, missing?: string) =>
  picked(
    '商务代表：',
    {
      opener: commonOpeners.openmCtr004,
      asks: () => ['swdb'],
      takes: ([post]) =>
        ({ dep_station_id: post.dep_station_id, [name]: post.dep_station_memo }) as Record<
          Name | 'dep_station_id',
          unknown
        >,
    },
    { control: 'swdb', missing },
  )
