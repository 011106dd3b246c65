import type { Row } from './answers'
import { anyAnswer, auth, listAnswer } from '../legacy/server'
import type { ApiClient } from './apiClient'
import type { Parameter } from './procedures'
import type { Outcome } from './transport'

/** Search criteria for posts (job positions): optional type rows from the server, and a search text. */
export interface PostFilter {
  departmentType: Row | undefined
  postType: Row | undefined
  text: string
}

/** A source of posts and of the types to filter them by. */
export interface PostDirectory {
  /** The types of departments, "DEP|LX", or those of posts, "STATION|FL". */
  types(api: ApiClient, flag: string): Promise<Outcome>
  posts(api: ApiClient, filter: PostFilter): Promise<Outcome>
  /** The type of post that is searched as soon as the page opens. */
  startsWith?: string
}

/** These server functions expect their parameter names under `getclassinfo`, not `FieldName`. */
const callFunction = (api: ApiClient, FuncName: string, parameters: readonly Parameter[]) =>
  api.newauth('funclistquery_url2', {
    FuncName,
    FucParms: parameters.map(([getclassinfo, DBType, FieldValue]) => ({ getclassinfo, DBType, FieldValue })),
  })

export const postTypes: PostDirectory['types'] = (api, flag) =>
  callFunction(api, 'getclassinfo', [['in_flag', 'text', flag]])

export const postParameters = (
  { text, departmentType, postType }: PostFilter,
  /** The column that identifies the department type. */
  column = 'class_code',
): Parameter[] => [
  ['in_dep_id', 'integer', '0'],
  ['in_zj_flag', 'integer', 1],
  ['in_zj', 'varchar', text],
  ['in_dep_lx', 'varchar', departmentType?.[column] ?? ''],
  ['in_station_lx', 'varchar', postType?.class_name ?? ''],
  ['in_select_depstationid', 'varchar', ''],
  ['in_num', 'integer', '5'],
]

export const fetchPosts = (api: ApiClient, parameters: readonly Parameter[]) =>
  callFunction(api, 'getdepstationselect1', parameters)

export const posts: PostDirectory = {
  types: postTypes,
  posts: (api, filter) => fetchPosts(api, postParameters(filter)),
}

export const legacyPostTypes: PostDirectory['types'] = (_, in_flag) =>
  auth('SendGoods/GetClassInfo', { in_flag }, { accepts: anyAnswer })

/** Searches posts on the legacy server. */
export const legacyPosts = ({ text, departmentType, postType }: PostFilter, more: Row = {}) =>
  auth(
    'Common/GetDepStationSelect1',
    {
      in_dep_lx: departmentType?.class_name ?? '',
      in_dep_id: departmentType?.class_id ?? '0',
      in_station_lx: postType?.class_name ?? '',
      in_zj: text,
      ...more,
    },
    { accepts: listAnswer },
  )
