import { rowOf, rowsOf } from '../../core/answers'
import { firstSpecifications } from '../../core/firstlookups'
import { auth, callController } from '../../core/firstserver'
import { silently } from '../../core/networkErrors'
import { commonOpeners } from '../../core/pickeropeners'
import { textOf } from '../../core/values'
import { during } from '../../platform/dialogs'
import type { RowOwner, RowStore } from '../../rows/rowlist'
import { choice, controllerRows, firstForm, hasRows, valuesOf, type Form } from '../engine'
import { lines, noLines } from './parts/lines'
import { representative, subDistributor, subDistributorChecks } from './parts/signing'

const signed = lines()

const storedLines = controllerRows('fxsqy', {
  parent: 'oa_qy_id',
  brought: 'chanpinlist',
  add: ['SignPrdDetailsNew'],
  update: ['SignPrdDetailsEdit'],
  remove: ['SignPrdDetailsDel', (line) => valuesOf(line, ['oa_qy_id', 'oa_qy_dtl_id'])],
})

/** Here a line may have another specification than its product brings. */
const chanpinlist = {
  ...signed,
  fields: {
    ...signed.fields,
    goodsstype: choice('规格', { control: 'ggpicker', rows: firstSpecifications }),
  },
  store(owner: RowOwner): RowStore {
    const store = storedLines(owner)
    let isNew = !Number(owner.key())
    return {
      ...store,
      async list() {
        if (!isNew) return store.list()
        // This member creates the usual lines of a new record and answers them, so it is asked only once.
        isNew = false
        const outcome = await silently(() =>
          callController('fxsqy', 'GetCYSignPrdDetails', { oa_qy_id: owner.key() }),
        )
        return outcome.is === 'accepted' ? rowsOf(outcome.answer) : store.list()
      },
    }
  },
}

/** The sub-distributor is one of the representative's, and so doesn't stay with one who serves other posts. */
async function followRepresentative({ record }: Pick<Form, 'record'>) {
  const { dep_station_id } = record
  const outcome = await during('', () => auth('Common/GetUserInfoBySatID', { dep_station_id }))
  const holder = outcome.is === 'accepted' && rowOf(outcome.answer)
  if (!holder) return
  const posts = textOf(holder.stationString)
  if (posts !== textOf(record.curUserStations)) Object.assign(record, { unit_id: '', unit_name: '' })
  Object.assign(record, { sw_tel: textOf(holder.cellphone), curUserStations: posts })
}

/** 分销商签约 of the first generation. */
export default firstForm({
  title: '分销商签约',
  flow: 'QEL_TESBO_YX_FXSQY',
  controller: 'fxsqy',
  members: { load: 'getfxsinfo', add: 'AddFXSign', update: 'UpdateFXSign' },
  key: 'oa_qy_id',
  log: 'bdlx_yx_fxsqy_logBuztype',
  removesAll: true,
  fields: {
    ...representative(commonOpeners),
    ...subDistributor({ first: true, post: ({ record }) => record.curUserStations }),
  },
  checks: [['in_sp_caption', '请示标题不能为空！'], ...subDistributorChecks],
  lists: { chanpinlist },
  changed: (form, field) => field === 'dep_station_name' && followRepresentative(form),
  unsaved: noLines,
  before: { next: hasRows('chanpinlist', noLines) },
  saveControl: 'chanpinmingxibtn',
  pages: { DistributorsSign: {}, DistributorsSignApprove: { approves: true, lock: 'always' } },
})
