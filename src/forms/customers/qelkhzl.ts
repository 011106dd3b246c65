import { textOf } from '../../core/utils/values'
import { date, recordForm } from '../engine'
import { customerFile, namedAndBorn } from './parts/file'

/** 客户资料: a representative keeps the files of the people at the units that he serves. */
export default recordForm({
  title: '客户管理',
  ...customerFile('pub_client'),
  pages: {
    'views/Apply': {
      omit: ['lastupdateman'],
      fields: {
        borth_date: {
          ...date('出生日期', { control: 'csny', min: () => '1940-01-01', max: () => '2020-12-31' }),
          // The other pages let it be typed in any form, and the user must see what the save objects to.
          format: textOf,
        },
      },
      checks: [
        ...namedAndBorn,
        ['borth_date', '出生年月格式应为XXXX-XX-XX!', (born) => !/^\d{4}-\d\d-\d\d$/.test(String(born))],
        ['hq_address', '请填写连锁总部地址!'],
        ['mobile', '请填写移动电话!'],
        ['client_station', '请填写职务!'],
        ['car_msg', '请填写车辆品牌/号牌 !'],
      ],
    },
    'views_wf2/Apply': {
      omit: [
        'makeman_name',
        'lastupdateman',
        'lastyearsales',
        'hq_address',
        'car_msg',
        'society_client_station',
        'bz',
      ],
    },
  },
})
