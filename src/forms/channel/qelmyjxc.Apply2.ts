import { outParameters } from '../../core/api/answers'
import { formatDate } from '../../core/utils/dates'
import { GetPKID } from '../../core/api/keys'
import { callProcedure, rowsFrom } from '../../core/api/queries'
import { alert, during } from '../../platform/dialogs'
import { confirmDiscard } from '../../rows/rowList'
import {
  textarea,
  date,
  isEmptyOrZero,
  hidden,
  hiddenKey,
  listForm,
  number,
  procedureRows,
  rowList,
  display,
  withOptions,
} from '../engine'
import type { FormContext } from '../engine/adapter'

const procedure = procedureRows({
  save: 'pro_oa_xs_jxc_dtl_edit',
  generatesKey: true,
  columns: {
    oa_xs_jxc_dtl_id: 'integer',
    oa_xs_jxc_id: 'varchar',
    brjh: 'integer',
    brdx: 'varchar',
    brkc: 'varchar',
  },
})

/** The server creates these rows from the period settings; the user adds the day's three figures. */
const chanplist = rowList({
  title: '当日明细',
  table: 'oa_xs_jxc_dtl',
  fields: {
    oa_xs_jxc_dtl_id: hiddenKey(),
    oa_xs_jxc_id: hiddenKey(),
    ...withOptions(
      {
        lsmc: display('连锁'),
        cp_name: display('产品'),
        zq: display('周期', { initial: () => formatDate(new Date(), 'M月周期') }),
        sykc: display('上月库存'),
        bydxlmb: display('本月动销量目标'),
        hdljjg: display('活动累计进购'),
      },
      { saved: false },
    ),
    brjh: number('本日进货', { integer: true }),
    brdx: number('本日动销'),
    brkc: number('本日库存'),
  },
  actions: ['add', 'update'],
  labels: { edit: '填写' },
  beforeAdd: (_, page) => !page.key() && '请先选择上报日期并保存',
  onOpen(row, page) {
    row.oa_xs_jxc_id ||= page.key()
  },
  store(page, list) {
    const { add, update } = procedure(page, list)
    return {
      scope: () => String(page.key()),
      list: async () =>
        page.key()
          ? rowsFrom(page.api, 'funclistquery_url', 'getoaxsjxcdtlinfo', [['in_id', 'integer', page.key()]])
          : [],
      // The response has no row key, so the row is listed only after the next reload.
      add: async (row) => (await add(row)) && row,
      async update(row) {
        const saved = await update(row)
        if (!saved) void page.lists.chanplist?.load()
        return saved
      },
    }
  },
})

/** The remarks of the days saved on this page, by day. The server never returns a remark. */
type Remarks = Record<string, string>

/** Saves the day's header. The server returns the key to use, which may differ from the proposed one. */
async function saveDay({ api, record, assign }: FormContext): Promise<boolean> {
  const { kssj, bz } = record as { kssj: string; bz: string }
  const outcome = await during('保存中...', async () => {
    const proposed = await GetPKID(api, 'in_oa_xs_jxc_id')
    if (!proposed) return
    return callProcedure(api, 'pro_oa_xs_jxc_edit', [
      ['in_oa_xs_jxc_id', 'integer', proposed],
      ['in_bz', 'varchar', bz],
      ['in_employee_stationid', 'integer', record.employeeStationID],
      ['in_up_date', 'varchar', kssj],
    ])
  })
  const key = outcome?.is === 'accepted' ? outParameters(outcome.answer).out_id : undefined
  const isSaved = !isEmptyOrZero(key)
  if (isSaved) assign({ oa_xs_jxc_id: key }, ['oa_xs_jxc_id'])
  const remarks = record.remarks as Remarks
  // After a lost answer the remark may be stored with this day, so it must not pass to another.
  if (isSaved || outcome?.is === 'lost')
    record.remarks = { ...remarks, [kssj]: isSaved ? bz : (remarks[kssj] ?? '') }
  if (!outcome) void alert('没有取得单据编号，请稍后再保存')
  else if (outcome.is !== 'lost') void alert(isSaved ? '保存成功' : '保存失败请联系系统管理员')
  return isSaved
}

/** 进销存上报: one day's purchases, sales and stock for each chain and product of the user's post. */
export default listForm({
  title: '进销存上报',
  key: 'oa_xs_jxc_id',
  fields: {
    kssj: date('上报日期', { control: 'startpicker' }),
    bz: textarea('备注'),
    oa_xs_jxc_id: hiddenKey(),
    /** The day that the remark belongs to. */
    shown_day: hidden('', { saved: false }),
    remarks: hidden<Remarks>({}, { saved: false }),
  },
  lists: { chanplist },
  onePage: true,
  /**
   * Each day has its own remark. One that was typed for a day that isn't saved yet stays, since the user may only be
   * correcting the date.
   */
  async onChange({ record, markSaved }, field) {
    if (field !== 'kssj') return
    const { kssj, bz, shown_day, remarks } = record
    const isTyped = bz !== (remarks[shown_day] ?? '')
    const stays = isTyped && !(shown_day in remarks) && !remarks[kssj]
    if (isTyped && !stays && !(await confirmDiscard())) {
      record.kssj = shown_day
      return
    }
    Object.assign(record, { oa_xs_jxc_id: '', shown_day: kssj, bz: stays ? bz : (remarks[kssj] ?? '') })
    // A day that was only chosen is nothing unsaved.
    if (!stays) markSaved('kssj', 'oa_xs_jxc_id', 'bz')
  },
  save: saveDay,
  saveLabel: '保存并显示明细',
  // A new key has already started a reload.
  onSaved: ({ lists: { chanplist } }) => chanplist.state.value === 'loading' || void chanplist.load(),
  pages: { Apply2: {} },
})
