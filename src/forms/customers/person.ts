/*
 * Defines the legacy profile form, whose record and row lists go through the `khzl` controller.
 * `rows` builds the family and work lists, and both hang on the profile's `client_id`. A new
 * profile starts with the post of the current user.
 */
import { legacyFiles } from '../../attachments/stores'
import { getMyInfo } from '../../core/legacy/server'
import { byController, controllerRows, recordForm } from '../engine'
import { identityChecks, personFile } from './parts/person'

/**
 * `kind` completes the method names: 'Sub' gives `addSubInfo`, `updateSubInfo` and `delSubInfo`.
 * Listing goes by the parent's `client_id`, but removal names the row's own `key`.
 */
const rows = (embedded: string, list: string, kind: 'Sub' | 'Work', key: string) =>
  controllerRows('khzl', {
    parent: 'client_id',
    embedded,
    list: [list, (client_id) => ({ client_id })],
    add: [`add${kind}Info`],
    update: [`update${kind}Info`],
    remove: [`del${kind}Info`, [key]],
  })

/** 客户资料 (legacy): a customer profile, with photos. */
export default recordForm({
  title: '客户资料',
  ...personFile({
    legacy: true,
    family: rows('familylist', 'GetFamilyList', 'Sub', 'client_family_id'),
    work: rows('worklist', 'GetWorkList', 'Work', 'client_work_id'),
  }),
  omit: [
    'makeman_name',
    'borth_area',
    'lastupdateman',
    'lastyearsales',
    'hq_address',
    'car_msg',
    'society_client_station',
    'bz',
  ],
  recordApi: byController('khzl', 'Common/GetClientSelectByDepStationID', (sent) => ({
    in_dep_station_id: sent.dep_station_id,
    in_client_name: sent.client_name,
  })),
  // Without a user, this passes on the empty result and not a record that has no post.
  async loadInitial() {
    const user = await getMyInfo()
    return user && { in_dep_station_id: user.stationString, dep_station_id: user.stationID }
  },
  checks: identityChecks,
  // A profile without an owner is assigned to the post of the user who edits it.
  onLoad: async ({ record }) => (record.dep_station_id ||= (await getMyInfo())?.stationID ?? 0),
  files: (key) => legacyFiles(key, '客户资料', { removesFiles: 'Common/DelFile', removesAll: true }),
  labels: { files: '照片' },
  pages: { Apply: {} },
})
