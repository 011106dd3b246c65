import { functionCall } from '../../core/procedures'
import { area, choice } from '../../fields'
import { date, flag, fromFunction, quantity, report, user } from '../engine'

/** The distributors whose flow data a post collects, with a remark on each. */
export default report({
  title: '商业流向采集报表',
  begins: user,
  rows: {
    qelreport: fromFunction('funclistquery_url2', 'gettradcjinfobydepstationid', {
      in_dep_station_id: ['integer', 'employeeStationID'],
    }),
  },
  shows: {
    comp_name: '商业公司',
    employee_name: '负责人',
    sq: '区域',
    lxr_comp: '联系人',
    tel_comp: { label: '电话', is: 'phone' },
    last_sales_date: date('最近销售'),
    last_start_date: date('最近启动'),
    noupday: quantity('未上传天数', { tone: (days) => (Number(days) > 0 ? 'bad' : undefined) }),
    is_complete: flag('状态', '结束', '未结束'),
    beizhu: '备注',
  },
  edits: {
    key: 'comp_id',
    fields: {
      beizhu: area('备注'),
      is_complete: choice('状态', {
        rows: [
          { text: '未结束', value: '0' },
          { text: '结束', value: '1' },
        ],
      }),
    },
    save: ({ comp_id, beizhu, is_complete }, { office }) =>
      office.newauth(
        'funcnonequery_url',
        functionCall('pro_trade_cj_update', [
          ['in_comp_id', 'integer', comp_id],
          ['in_beizhu', 'text', beizhu],
          ['in_is_complete', 'text', is_complete],
        ]),
      ),
  },
})
