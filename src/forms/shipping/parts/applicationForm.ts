/*
 * Lets an applicant start a shipping request and save it as a draft of the approval flow. The load
 * fills the record with the current user's department and post. A first save goes through `add`
 * and later ones through `update`; both send the whole record with `write`, which copies the
 * returned keys back. That shared record then tells new from saved and supplies the key for files
 * and log. If the first save stays unconfirmed, `find` looks for the draft among those that were
 * not listed before.
 */
import type { Row } from '../../../core/api/answers'
import { createOnce } from '../../../core/async/createOnce'
import { day, formatDate } from '../../../core/utils/dates'
import { getMyInfo } from '../../../core/legacy/server'
import { acceptedOrAlert } from '../../../core/api/apiClient'
import { acceptedRow, isUnconfirmed } from '../../../core/api/transport'
import { isSameValue } from '../../../core/utils/values'
import { during, toast } from '../../../platform/dialogs'
import { draftsIn, listDrafts, myDrafts } from '../../../workflow/legacyWf'
import { display, valuesOf } from '../../engine'
import { createFormFactory } from '../../engine/definition'
import { useLegacyFlow } from '../../engine/legacyFlow'
import { filingFields, legacyLabels } from '../../engine/legacyRequest'
import type { FormContext, FormAdapter } from '../../engine/adapter'
import { ccd, unusedColumns } from './ccd'
import { shippingFlow } from './record'
import { shippingFiles } from './shippingFiles'

type Key = string | number

/** The approval document that carries the request, with the request's own keys. */
const blank = () => ({
  ...unusedColumns,
  in_sp_id: 0 as Key,
  in_flaw_id: 0,
  in_makeman_id: '' as Key,
  in_makeman_name: '',
  in_office_no: '' as Key,
  in_office_code: '' as Key,
  in_office_name: '',
  in_dep_station_id: '' as Key,
  /** The name of the applicant's post. */
  t_gw: '',
  make_date: formatDate(new Date(), 'yyyy/MM/dd hh:mm:ss'),
  in_sp_caption: '',
  in_arch_code: '',
  in_arch_name: '请选择',
  in_apply_je: '',
  in_memo: '',
  t_document_area: '',
  oa_fhd_id: 0 as Key,
  fileid: 0 as Key,
  unit_main_code: '' as Key,
})

const header = {
  in_office_name: display('申请部门：'),
  in_makeman_name: display('申请人：'),
  make_date: display('申请时间：'),
  t_gw: display('申请人岗位：'),
  ...filingFields,
}

/** These requests have no number, so after an unconfirmed first save the draft is identified by these values. */
const identifyingColumns = [
  'unit_id',
  'fhd_no',
  'zxxh',
  'sum_ysk',
  'ht_hkts',
  'cht_ysk',
  'c60_ysk',
  'c90_ysk',
  'fh_memo',
]

/**
 * Success requires `sp_id` in the response, because `write` takes the request's key from it.
 */
const send = (request: Row) => ccd('SendGoodsApply', request, 'sp_id')

function createAdapter(_: object, context: FormContext<ReturnType<typeof blank>>): FormAdapter {
  const { record } = context
  // 0, an empty string and a missing id all count as new. `assignKeys` ends that state, so the
  // next save updates.
  const isNew = () => !Number(record.in_sp_id)
  const { flow, model, readFlow, readLog } = useLegacyFlow(
    { ...shippingFlow, hidesAgreement: true },
    context,
    {
      key: () => record.in_sp_id,
      requestId: () => record.in_sp_id,
      title: () => record.in_sp_caption,
      // Sends the record as it stands, so `unit_main_code` goes out with the code from the last
      // response, not with the unit's id as in `write`.
      save: async () => acceptedOrAlert(await send(context.values())),
    },
  )

  function assignKeys({ sp_id, oa_fhd_id, unit_code }: Row) {
    Object.assign(record, { in_sp_id: sp_id, oa_fhd_id, fileid: oa_fhd_id, unit_main_code: unit_code })
  }

  /** The unit's id is sent in place of its code; the response contains the code. */
  async function write() {
    const outcome = await send({ ...context.values(), unit_main_code: record.unit_id })
    const saved = acceptedRow(outcome)
    if (saved) {
      assignKeys(saved)
      context.assign(saved, ['unit_id', 'unit_name'])
    }
    // Returned as a raw outcome because `createOnce` gets `write` itself, while `update` reduces
    // it to a result with an alert.
    return outcome
  }
  const update = async () => acceptedOrAlert(await write())

  const add = createOnce({
    isNew,
    async prepare() {
      // A draft that was there before can't be the result.
      const outcome = await listDrafts()
      // The title is stored under the column name that fetched drafts use, so `find` can compare
      // by name.
      const sent: Row = { ...valuesOf(record, identifyingColumns), sp_caption: record.in_sp_caption }
      // With a lost list there is nothing to tell old drafts from new ones, so this gives false
      // instead of a snapshot.
      return outcome.is !== 'lost' && { sent, existing: draftsIn(outcome, model) ?? [] }
    },
    create: write,
    async find({ sent, existing }) {
      const drafts = await myDrafts(model)
      // With 7 and 8 listed before and 7, 8 and 9 now, only 9 is examined.
      const added = drafts?.filter((draft) => !existing.includes(draft)) ?? []
      for (const sp_id of added.slice(0, 5)) {
        const outcome = await ccd('GetFHDInfoByID', { sp_id }, 'oa_fhd_id')
        // This draft may be the one that was sent, so the search ends undecided instead of
        // reporting that none exists.
        if (isUnconfirmed(outcome)) return undefined
        const row = acceptedRow(outcome)
        // One differing value is enough to pass over a draft, for example another request for the
        // same unit with a different `zxxh`.
        if (!row || !Object.keys(sent).every((name) => isSameValue(row[name], sent[name]))) continue
        assignKeys({ sp_id, oa_fhd_id: row.oa_fhd_id, unit_code: row.unit_main_code })
        return true
      }
      // A loaded list without a match gives false; a list that could not be loaded gives its own
      // empty value, which leaves the question open.
      return drafts && false
    },
    update,
    onRefused: acceptedOrAlert,
  })

  return {
    labels: legacyLabels,
    files: shippingFiles(() => record.oa_fhd_id),
    record: {
      key: () => record.oa_fhd_id,
      isNew,
      async read() {
        const [user, isFlowLoaded] = await Promise.all([getMyInfo(), readFlow()])
        if (!user) return false
        Object.assign(record, {
          in_makeman_id: user.userID,
          in_makeman_name: user.userChnName,
          in_office_no: user.deptID,
          in_office_code: user.deptID,
          in_office_name: user.deptName,
          in_dep_station_id: user.stationID,
          t_gw: user.stationName,
        })
        // Both the user and the flow are needed: without either the load fails.
        return isFlowLoaded
      },
      async save({ quiet }) {
        const isSaved = await during('保存中...', isNew() ? add : update)
        // Runs after the save, which sets `oa_fhd_id` for a new request, and is not awaited, so a
        // slow log doesn't delay the result.
        if (isSaved) void readLog(record.oa_fhd_id)
        if (isSaved && !quiet) toast('保存成功')
        return isSaved
      },
    },
    flow: {
      ...flow,
      header,
      sendsHeader: () => true,
      applicant: () => ({
        name: record.in_makeman_name,
        place: `${record.in_office_name} ${record.t_gw}`,
        date: day(record.make_date),
      }),
    },
  }
}

/** The page that starts a request through the `ccd` controller. It never loads a saved one. */
export const applicationForm = createFormFactory({ blank, createAdapter })
