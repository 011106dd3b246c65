import { legacyFiles, type LegacyFileOptions } from '../../attachments/stores'
import { rowOf, type Row } from '../../core/api/answers'
import { createOnce } from '../../core/async/createOnce'
import { day, today } from '../../core/utils/dates'
import { legacyArchiveRooms } from '../../core/legacy/lookups'
import { auth, callController, getMyInfo } from '../../core/legacy/server'
import { acceptedOrAlert } from '../../core/api/apiClient'
import { acceptedRow, isUnconfirmed } from '../../core/api/transport'
import { singleFlight } from '../../core/async/concurrency'
import { textOf } from '../../core/utils/values'
import { textarea, choice, hidden, display, text, valuesOf } from '../../fields'
import { without } from '../../fields/field'
import { during, toast } from '../../platform/dialogs'
import { myDrafts } from '../../workflow/legacyWf'
import { useController } from './controller'
import { createFormFactory } from './definition'
import { useLegacyFlow, type LegacyFlowOptions } from './legacyFlow'
import type { FormContext, FormAdapter } from './adapter'

/** The options of `legacyForm`: a request that is stored through a controller on the legacy server. */
interface LegacyOptions extends LegacyFlowOptions, LegacyFileOptions {
  controller: string
  /**
   * The controller's methods that load, create and update the record. Without `add` or `update`, a new or a
   * saved record respectively is read-only.
   */
  members: { load: string; add?: string; update?: string }
  /** The name of the record's key. Defaults to `buzPKID`. */
  key?: string
  /** Values to copy from the response to the first save, besides the key. Defaults to `in_sp_id`. */
  returnedFields?: readonly string[]
  /** Load the audit log only when a stored request opens, or only after a save. Defaults to both. */
  logAfter?: 'opening' | 'save'
  /** The category under which attachments are filed. Defaults to `title`. */
  fileKind?: string
}

const newLegacyHeader = () => ({
  /** The request's id in the workflow, sent with every step. */
  in_sp_id: 0 as string | number,
  in_sp_man: '',
  in_makeman_id: '' as string | number,
  in_makeman_name: '',
  in_office_no: '' as string | number,
  in_office_code: '',
  in_office_name: '',
  in_dep_station_id: '' as string | number,
  in_dep_station_name: '',
  in_sp_caption: '',
  in_arch_code: '',
  in_arch_name: '请选择',
  in_file_no: '',
  applyTime: '',
  /** The user's posts, for server functions. Each controller uses one of the two names. */
  curUserStations: '',
  stationString: '',
})
type LegacyHeader = ReturnType<typeof newLegacyHeader>

/** A request's title and archive room. */
export const filingFields = {
  in_sp_caption: textarea('请示标题：'),
  in_arch_name: choice('档案室：', {
    control: 'dnpicker',
    items: legacyArchiveRooms,
    storesText: true,
    toValues: ({ value }) => ({ in_arch_code: value }),
  }),
  in_arch_code: hidden(''),
}

const header = {
  in_makeman_name: display('申请人：'),
  in_office_name: display('申请部门：'),
  in_dep_station_name: display('申请人岗位：'),
  applyTime: display('申请时间：', { format: (time) => day(textOf(time)) }),
  ...filingFields,
  in_sp_man: text('主送人：'),
  in_file_no: display('请示编号：'),
}

/** The header checks of legacy requests. */
export const legacyHeaderChecks = [
  ['in_arch_code', '档案室不能为空！'],
  ['in_sp_caption', '请示标题不能为空！'],
] as const

/** The same in the words of the second generation, as most legacy requests have them. */
export const legacyHeaderChecksInNewWords = [
  ['in_arch_code', '请选择档案室!'],
  ['in_sp_caption', '请填写请示标题!'],
] as const

export const legacyLabels = {
  files: '附件信息',
  addsFile: '上传图片',
  downloads: '查看已下载文件',
  ideas: '办理情况',
  beforeIdea: '办理意见：',
  agreement: '是否同意:',
  opinion: '我的意见:',
}

function createAdapter(
  options: LegacyOptions & { title: string; omit?: readonly string[] },
  context: FormContext<LegacyHeader>,
): FormAdapter {
  const { title, controller, members, key = 'buzPKID', returnedFields = ['in_sp_id'], logAfter } = options
  const { page, record, formState } = context

  const { appO_Id = 0 } = page.extras
  // If the controller returns no request id, the record's key serves as one.
  Object.assign(record, { [key]: appO_Id, in_sp_id: appO_Id })

  const recordKey = () => record[key] as string | number
  const isNew = () => !Number(recordKey())
  const load = (id: unknown) => callController(controller, members.load, { [key]: id })
  const { readRecord, ...loader } = useController(context, key, () => load(recordKey()))
  const { flow, model, readFlow, readLog } = useLegacyFlow(options, context, {
    key: recordKey,
    requestId: () => record.in_sp_id,
    title: () => (formState.isChanged('in_sp_caption') ? '' : record.in_sp_caption),
  })

  /** Fetches the request's number; returns whether the server responded. */
  const fetchNumber = singleFlight(async () => {
    const number = await auth('Common/GetQSNo', { in_field_name: title })
    if (number.is === 'accepted') record.in_file_no = textOf(number.answer.executedModel)
    return !isUnconfirmed(number)
  })

  async function loadInitial(): Promise<boolean> {
    const [user, isFlowLoaded] = await Promise.all([getMyInfo(), readFlow()])
    if (!user) return false
    Object.assign(record, {
      in_makeman_id: user.userID,
      in_makeman_name: user.userChnName,
      in_office_no: user.deptID,
      in_office_code: user.deptCode,
      in_office_name: user.deptName,
      in_dep_station_id: user.stationID,
      in_dep_station_name: user.stationName,
      curUserStations: user.curUserStations,
      stationString: user.stationString,
      applyTime: today(),
    })
    if (!record.in_file_no) void fetchNumber()
    return isFlowLoaded
  }

  function assignKeys(added: Row, newKey = added[key]) {
    for (const name of returnedFields) record[name] = added[name] ?? record[name]
    record[key as 'buzPKID'] = newKey ?? 0
  }

  /**
   * Looks for this request's number among the user's newest drafts. Returns undefined if they could not be
   * loaded.
   */
  async function findAdded(): Promise<boolean | undefined> {
    const drafts = await myDrafts(model)
    for (const draft of drafts?.slice(0, 5) ?? []) {
      const outcome = await load(draft)
      if (isUnconfirmed(outcome)) return
      const row = acceptedRow(outcome)
      if (row && record.in_file_no && row.in_file_no === record.in_file_no) assignKeys(row, draft)
      if (!isNew()) return true
    }
    return drafts && false
  }

  const send = (member: string) => callController(controller, member, { ...context.values(), isNew: isNew() })
  const refusal = { prefer: 'errorMsgTxt' } as const
  const update = members.update
    ? async () => acceptedOrAlert(await send(members.update!), refusal)
    : undefined

  const add = createOnce({
    isNew,
    prepare: async () => !!record.in_file_no || fetchNumber(),
    async create() {
      const outcome = await send(members.add!)
      if (outcome.is === 'accepted') assignKeys(rowOf(outcome.answer) ?? {})
      return outcome
    },
    find: findAdded,
    update,
    immutable: update
      ? undefined
      : {
          values: () => [context.columns(), valuesOf(record, Object.keys(header))],
          reload: readRecord,
          message: '上一次保存已经成功，之后的修改不能再保存',
        },
    onRefused: (outcome) => acceptedOrAlert(outcome, refusal),
  })

  return {
    labels: legacyLabels,
    files: legacyFiles(recordKey, options.fileKind ?? title, options),
    lock: { record: () => !(isNew() ? members.add : update) },
    record: {
      ...loader,
      key: recordKey,
      isNew,
      async read() {
        if (isNew()) return loadInitial()
        if (logAfter !== 'save') void readLog()
        return (await Promise.all([readRecord(), readFlow()])).every(Boolean)
      },
      async save({ quiet }) {
        const isSaved = await during('保存中...', isNew() ? add : (update ?? (async () => true)))
        if (isSaved && logAfter !== 'opening') void readLog()
        else if (isSaved && flow.log) flow.log.state.value = 'idle'
        if (isSaved && !quiet) toast('保存成功')
        return isSaved
      },
    },
    flow: {
      ...flow,
      header: without(header, options.omit),
      sendsHeader: () => true,
      applicant: () => ({
        name: record.in_makeman_name,
        place: `${record.in_office_name} ${record.in_dep_station_name}`,
        date: day(record.applyTime),
      }),
    },
  }
}

/** For forms that offer the terminals of the current user, who need not be the applicant. */
export async function takeUsersPosts({ record }: { record: Row }) {
  record.stationString = (await getMyInfo())?.stationString ?? record.stationString
}

/** Defines a request form on the legacy server. */
export const legacyForm = createFormFactory({ blank: newLegacyHeader, createAdapter })
