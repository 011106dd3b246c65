import { rowsOf } from '../../core/api/answers'
import { legacySpecifications } from '../../core/legacy/lookups'
import { auth, callController } from '../../core/legacy/server'
import { ignoreLost } from '../../core/api/networkErrors'
import { acceptedRow } from '../../core/api/transport'
import { textOf } from '../../core/utils/values'
import type { KeyedList, RowOwner, RowStore } from '../../rows/rowList'
import { choice, controllerRows, legacyForm, requireRows, type Form } from '../engine'
import { lines, noLines } from './parts/lines'
import { lookUp, representative, subDistributor, subDistributorChecks } from './parts/signing'

const signed = lines()

const storedLines = controllerRows('fxsqy', {
  parent: 'oa_qy_id',
  embedded: 'chanpinlist',
  add: ['SignPrdDetailsNew'],
  update: ['SignPrdDetailsEdit'],
  remove: ['SignPrdDetailsDel', ['oa_qy_id', 'oa_qy_dtl_id']],
})

/** On this page a line's specification may differ from its product's default. */
const chanpinlist = {
  ...signed,
  fields: {
    ...signed.fields,
    goodsstype: choice('规格', { control: 'ggpicker', items: legacySpecifications }),
  },
  store(owner: RowOwner, list: KeyedList): RowStore {
    const store = storedLines(owner, list)
    let isNew = !Number(owner.key())
    return {
      ...store,
      async list() {
        if (!isNew) return store.list()
        // Creates and returns the default lines of a new record. A lost call is repeated if it created none.
        const outcome = await ignoreLost(() =>
          callController('fxsqy', 'GetCYSignPrdDetails', { oa_qy_id: owner.key() }),
        )
        const rows = outcome.is === 'accepted' ? rowsOf(outcome.answer) : await store.list()
        isNew = outcome.is === 'lost' && !rows?.length
        return isNew ? undefined : rows
      },
    }
  },
}

/** A sub-distributor belongs to the representative's posts, so it is cleared when those change. */
async function followRepresentative({
  page,
  record,
  formState,
}: Pick<Form, 'page' | 'record' | 'formState'>) {
  const { dep_station_id, curUserStations: known } = record
  const holder = acceptedRow(await lookUp(page, () => auth('Common/GetUserInfoBySatID', { dep_station_id })))
  if (holder?.cellphone) record.sw_tel = textOf(holder.cellphone)
  if (!holder?.stationString) return
  // A stored request may come without the posts of its representative.
  const isStored = !known && !formState.isChanged('dep_station_id')
  record.curUserStations = textOf(holder.stationString)
  if (record.curUserStations !== textOf(known) && !isStored)
    Object.assign(record, { unit_id: '', unit_name: '' })
}

/** 分销商签约 (sub-distributor signing) on the legacy server. */
export default legacyForm({
  title: '分销商签约',
  flow: 'QEL_TESBO_YX_FXSQY',
  controller: 'fxsqy',
  members: { load: 'getfxsinfo', add: 'AddFXSign', update: 'UpdateFXSign' },
  key: 'oa_qy_id',
  log: 'bdlx_yx_fxsqy_logBuztype',
  removesAll: true,
  fields: {
    ...representative({ legacy: true }),
    ...subDistributor({ legacy: true, post: ({ record }) => record.curUserStations }),
  },
  checks: [['in_sp_caption', '请示标题不能为空！'], ...subDistributorChecks],
  lists: { chanpinlist },
  onChange: (form, field) => field === 'dep_station_name' && followRepresentative(form),
  unsavedMessage: noLines,
  before: { next: requireRows('chanpinlist', noLines) },
  saveControl: 'chanpinmingxibtn',
  pages: { DistributorsSign: {}, DistributorsSignApprove: { approves: true, lock: 'always' } },
})
