import { textOf } from '../../core/utils/values'
import { date, recordForm } from '../engine'
import { customerFile, identityAndBirthdayChecks } from './parts/file'

/** 客户资料: a representative's profiles of the contacts at the units that they serve. */
export default recordForm({
  title: '客户管理',
  ...customerFile('pub_client'),
  pages: {
    'views/Apply': {
      omit: ['lastupdateman'],
      fields: {
        borth_date: {
          ...date('出生日期', { control: 'csny', min: () => '1940-01-01', max: () => '2020-12-31' }),
          // Other pages accept any format, so show the stored text: the user must see what the check rejects.
          format: textOf,
        },
      },
      checks: [
        ...identityAndBirthdayChecks,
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
