import { call, usePage } from '../../pages/pages'
import { useOffice } from '../../core/office'
import type { StepPageExtras } from '../../core/openers'
import type { StepRequest } from '../steps'

/** What every step page has: what the form said about its request, and the way back to the form. */
export function useStepPage() {
  const page = usePage()
  const office = useOffice()
  return {
    page,
    office,
    form: page.extras as StepPageExtras,
    /** Hands the step to the form and leaves. */
    handBack(callback: string, request: StepRequest) {
      call(page.opener, callback, JSON.stringify(request))
      page.close()
    },
  }
}

export type StepPage = ReturnType<typeof useStepPage>
