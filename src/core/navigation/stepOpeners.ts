import type { Extras, Page } from '../../pages/pages'

/** The parameters that a form passes to a step page. */
export interface StepPageExtras extends Extras {
  buzPKID?: string | number
  flow_instanceid: string | number
  flow_versionid?: string | number
  flow_bookmark: string
  flow_todolistid: string | number
  /** The approver's comment. */
  mcomment?: string
  /** Whether the approver agrees, as "true" or "false". */
  magree?: string
  /** The button that has opened the page. */
  button?: '下一步' | '结束' | '分发'
  /** Whether the flow has already ended, so that a distribution ends nothing. */
  ended?: boolean
}

const allExtras = [
  'buzPKID',
  'flow_instanceid',
  'flow_versionid',
  'flow_bookmark',
  'flow_todolistid',
  'mcomment',
  'magree',
]
const returnExtras = ['flow_instanceid', 'flow_todolistid', 'flow_bookmark', 'mcomment', 'magree']

/** The step pages, with the extras that each one is given. */
const stepPages = {
  opennextstep: ['newnextstep', [...allExtras, 'button', 'ended']],
  openfreenextstep: ['freenextstep', allExtras],
  openfreeendstep: ['freeendstep', allExtras],
  openonlyff: ['onlyforff', allExtras],
  openbackstep: ['newbackstep', returnExtras],
  openfreebackstep: ['freebackstep', returnExtras],
  opengothisback: ['gothisback', allExtras],
} as const

/** Opens a step page over a form. */
export function openStep(form: Page, opener: keyof typeof stepPages, extras: StepPageExtras) {
  const [page, names] = stepPages[opener]
  form.open(`../workflow/${page}`, pick(names, extras))
}

const pick = (names: readonly string[], extras: Extras) =>
  Object.fromEntries(names.filter((name) => extras[name] !== undefined).map((name) => [name, extras[name]]))
