/*
 * Lets a post set up its stock periods and, for the chosen period, the chains and products with
 * their figures. The chosen period is the form's key, and the product rows are stored with that
 * key as their parent. The periods are read twice: by the choice at the top and by the list in
 * which they are added and deleted. The guard on new rows compares the two, so it needs the list
 * to be loaded.
 */
import { day } from '../../core/utils/dates'
import { rowsWhere } from '../../core/api/queries'
import { isSameValue, textOf } from '../../core/utils/values'
import {
  choice,
  date,
  hidden,
  listForm,
  product,
  recordRows,
  rowList,
  terminal,
  text,
  type RowOwner,
} from '../engine'

/** The periods (周期) of the user's post. */
const zqlist = rowList({
  title: '全部周期',
  table: 'oa_xs_jxcsz',
  fields: {
    zq: text('周期名称'),
    kssj: date('开始时间', { control: 'startpicker' }),
    jssj: date('结束时间', { control: 'endpicker' }),
  },
  labels: { add: '新增周期' },
  controls: ['addzq', 'concelzq', 'savezq'],
  store: recordRows({ parent: 'station_id', parentKey: ({ record }) => record.employeeStationID }),
})

/** A deleted period stays chosen with its rows, but a row added to it would never be found again. */
function needsPeriod(_: unknown, { key, lists: { zqlist } }: RowOwner) {
  // Only a loaded list can prove that a period is gone. While it is loading or has failed, the
  // period counts as existing.
  const isDeleted =
    zqlist?.state.value === 'loaded' &&
    !zqlist.items.value.some(({ oa_xs_jxcsz_id }) => isSameValue(oa_xs_jxcsz_id, key()))
  return (!key() || isDeleted) && '请选择周期之后再添加。'
}

const chanplist = rowList({
  title: '连锁与产品',
  table: 'oa_xs_jxcsz_dtl',
  fields: {
    ...terminal('连锁', { lsmc: 'unit_name', lsmc_id: 'unit_id' }, { control: 'zdmc', noKey: 0 }),
    ...product('产品', { cp_name: 'cp_jc', cp_id: 'cp_id' }, { control: 'cppicker2', noKey: '' }),
    sykc: text('上月库存', { keyboard: 'decimal' }),
    bydxlmb: text('本月动销量目标', { keyboard: 'decimal' }),
    hdljjg: text('活动累计进购', { keyboard: 'decimal' }),
    zq: hidden(''),
    kssj: hidden(''),
    jssj: hidden(''),
    station_id: hidden(''),
  },
  labels: { add: '新增连锁与产品' },
  lockChoicesOnEdit: true,
  // Waits for the periods first, since the guard can't see a deletion in a list that isn't loaded.
  // The same guard runs again on saving, when the period may have been deleted under an open row.
  async beforeAdd(_, page) {
    await page.lists.zqlist?.ensureLoaded()
    return needsPeriod(_, page)
  },
  checks: [needsPeriod],
  store: recordRows({ parent: 'oa_xs_jxcsz_id' }),
})

/** 进销存配置: a post's stock periods, and for each period its chains and products. */
export default listForm({
  title: '进销存配置',
  key: 'oa_xs_jxcsz_id',
  fields: {
    oa_xs_jxcsz_id: choice('当前周期', {
      control: 'zqpicker',
      dependsOn: ({ record }) => record.employeeStationID,
      async items({ api, record }) {
        const periods = await rowsWhere(api, zqlist.table, [
          ['station_id', '=', record.employeeStationID, 'int'],
        ])
        // A missing answer gives an empty choice. A nameless period from 2027-01-01 to 2027-01-07
        // is listed as "2027-01-01 至 2027-01-07".
        return (periods ?? []).map(({ zq, kssj, jssj, oa_xs_jxcsz_id }) => ({
          // A period can be saved without a name.
          text: textOf(zq) || `${day(kssj)} 至 ${day(jssj)}`,
          value: oa_xs_jxcsz_id as number,
        }))
      },
    }),
  },
  lists: { chanplist, zqlist },
  onePage: true,
  pages: { Apply: {} },
})
