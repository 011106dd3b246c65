import { createOnce, type Creation } from '../core/async/createOnce'
import type { ApiClient } from '../core/api/apiClient'
import type { FlowModel } from './model'
import { findStarted, GetWFDetail } from './wf'

interface Start extends Pick<Creation<boolean>, 'create' | 'update' | 'onRefused'> {
  /** Allocates the request number; returns whether the server gave a definite response. */
  fetchNumber(): Promise<boolean>
  /** Copies the server's header values into the form. */
  take(header: Record<string, unknown>, names: readonly string[]): void
}

const immutableFields = ['flow_title', 'flow_archno', 'flow_archname', 'flow_spman'] as const

/** The first save of a request. After a lost response the request is found by its number. */
export const startsOnce = (api: ApiClient, model: FlowModel, { fetchNumber, take, ...start }: Start) =>
  createOnce({
    ...start,
    isNew: () => !model.wfmodel.flow_instanceid,
    prepare: async () => !!model.dataModel.flow_fileno || fetchNumber(),
    find: () => findStarted(api, model),
    immutable: {
      values: () => immutableFields.map((name) => model.dataModel[name]),
      async reload() {
        await GetWFDetail(api, model)
        take(model.dataModel, immutableFields)
      },
      message: '上一次保存已经成功，之后对标题、档案室和主送的修改不能再保存',
    },
  })
