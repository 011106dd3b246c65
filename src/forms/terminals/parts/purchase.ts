import type { Row } from '../../../core/api/answers'
import { formatDate } from '../../../core/utils/dates'
import type { Resource } from '../../../core/async/resource'
import type { PickerItem } from '../../../core/api/lookups'
import type { ApiClient } from '../../../core/api/apiClient'
import { commonOpeners, newcommonOpeners } from '../../../core/navigation/pickerOpeners'
import type { Outcome } from '../../../core/api/transport'
import type { RowList } from '../../../rows/rowList'
import {
  textarea,
  choice,
  date,
  isEmptyOrZero,
  hidden,
  hiddenKey,
  number,
  custom,
  recordActions,
  rowList,
  display,
  terminal,
  text,
  withOptions,
  type FormState,
  type Form,
} from '../../engine'
import { place } from '../../parts/place'
import PurchaseScans from './PurchaseScans.vue'

/** The server calls for the scanned codes of a purchase. */
export interface CodeServer {
  /** Saves one code and updates the page's lists; undefined if it could not be sent. */
  store(
    ecode: string,
    form: Form,
    lists: Record<'mxlist' | 'tjlist', Resource<Row>>,
  ): Promise<Outcome | undefined>
  statistics(form: Form): Promise<Row[] | undefined>
}

/** What differs between the legacy and second-generation purchase forms, apart from `recordApi`. */
interface Purchase extends CodeServer {
  legacy?: boolean
  products(post: unknown, api: ApiClient): Promise<readonly PickerItem[]>
  /** Extracts the stored value from a product's `id|pack|unit`. */
  productKey(value: string): unknown
  rows: RowList['store']
  /** The confirmation shown before deleting; without it the record can't be deleted. */
  deletes?: string
}

export const title = '终端进货扫码'

const postOf = ({ record }: FormState) => record.in_dep_station_id

const fieldsOf = ({ legacy, products, productKey, store, statistics }: Purchase) => ({
  /** The user's post, whose terminals and products are offered; on the legacy server, all their posts. */
  in_dep_station_id: hiddenKey(0, { saved: false }),
  dep_station_id: hiddenKey(0),
  dep_station_name: hidden(''),
  dep_id: hiddenKey(0),
  dep_code: hiddenKey(),
  dep_name: hidden(''),
  employee_no: hiddenKey(),
  employee_name: hidden(''),
  ...terminal(
    '进货终端',
    { unit_name: 'unit_name', unit_id: 'unit_id' },
    { legacy, control: 'zdmc', post: postOf },
  ),
  ...place,
  jh_trade: text('商业渠道'),
  jh_rq: date('进货日期', { control: 'pfrqpicker' }),
  cp_jc: choice('进货产品', {
    control: 'cppicker',
    items: (formState) => products(postOf(formState), formState.api),
    dependsOn: postOf,
    storesText: true,
    toValues: ({ value }) => ({ cp_id: productKey(String(value)) }),
  }),
  cp_id: hiddenKey(0),
  jh_num: number('进货数量', { initial: 0 }),
  zdsm_memo: textarea('备注'),
  make_date: display('填写时间', {
    saved: !!legacy,
    loaded: true,
    initial: () => formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss'),
    format: (time) => formatDate(String(time), 'yyyy-MM-dd hh:mm:ss'),
  }),
  scans: custom(PurchaseScans, '', {
    saved: false,
    group: '扫码统计',
    props: { server: { store, statistics } },
  }),
})

/** Codes belong to a record, which is therefore saved first. */
async function scan({ page, isNew, save }: Pick<Form, 'page' | 'isNew' | 'save'>) {
  if (isNew.value) await save()
  if (!isNew.value) page.open('barcode1')
}

/** What a terminal has bought, with the codes on its packages. */
export function purchase(server: Purchase) {
  const recordButtons = recordActions({
    noun: '单据',
    search: {
      opener: (server.legacy ? commonOpeners : newcommonOpeners).openmMyZDSM,
      control: 'FindKHbtn',
      key: 'oa_zdsm_id',
    },
    confirmDelete: server.deletes,
    carryOver: ['in_dep_station_id'],
  })
  return {
    title,
    key: 'oa_zdsm_id',
    fields: fieldsOf(server),
    checks: [
      ['unit_name', '请选择进货终端的单位名称！'],
      ['gps_address', '请先刷新GPS地址！'],
      ['jh_trade', '请填写进货商业渠道！'],
      ['jh_rq', '请填写进货日期！'],
      ['cp_id', '请选择进货产品！', isEmptyOrZero],
      ['jh_num', '请录入进货产品的数量！', isEmptyOrZero],
    ] as const,
    lists: {
      mxlist: rowList({
        title: '扫码明细',
        table: 'oa_zdsm_dtl',
        fields: {
          ...withOptions(
            {
              goodsname: display('品名'),
              ecode: display('监管码'),
              lotno: display('批号'),
              num: display('盒数'),
            },
            { saved: !!server.legacy },
          ),
          kc_num: text('库存数量', { keyboard: 'decimal' }),
          memo: text('备注'),
        },
        store: server.rows,
      }),
    },
    actions: (form: Parameters<typeof recordButtons>[0] & Parameters<typeof scan>[0]) => [
      { id: 'ZDSMbtn', label: '扫码', run: () => scan(form) },
      ...recordButtons(form),
    ],
    pages: { Apply: {} },
  }
}
