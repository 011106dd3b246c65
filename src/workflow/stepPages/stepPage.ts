import { call, usePage } from '../../pages/pages'
import { useApi } from '../../core/api/apiClient'
import type { StepPageExtras } from '../../core/navigation/stepOpeners'
import type { StepRequest } from '../steps'

/** Shared by all step pages: the form's parameters, and the callback that returns the result to it. */
export function useStepPage() {
  const page = usePage()
  const api = useApi()
  return {
    page,
    api,
    form: page.extras as StepPageExtras,
    /** Hands the step to the form, and leaves. */
    handBack(callback: string, request: StepRequest) {
      call(page.opener, callback, JSON.stringify(request))
      page.close()
    },
  }
}

export type StepPage = ReturnType<typeof useStepPage>
