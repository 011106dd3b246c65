import { legacyWeeks } from '../../../core/legacy/lookups'
import { applicantButtons, textarea, choice, group, hiddenKey, lookup, text } from '../../engine'

/** Fields shared by the legacy and second-generation weekly plans. */

export const week = (label: string, initial = '') => ({
  periodid: hiddenKey(),
  periodname: lookup(label, 'GetZQ', {
    control: 'zqpicker',
    initial,
    toValues: ({ value }) => ({ periodid: value }),
  }),
})

/** The legacy server has its own list of weeks and spells the field names differently. */
export const legacyWeek = (label: string, initial = '') => ({
  periodID: hiddenKey(),
  periodName: choice(label, {
    control: 'zqpicker',
    initial,
    items: legacyWeeks,
    storesText: true,
    toValues: ({ value }) => ({ periodID: value }),
  }),
})

export const visits = group('拜访安排', {
  d1: textarea('周一'),
  d2: textarea('周二'),
  d3: textarea('周三'),
  d4: textarea('周四'),
  d5: textarea('周五'),
})

/** With whom a co-visit is made (协访人), and what it covers (协访内容). */
const [xfr, xfnr] = [text('协访人'), textarea('协访内容')]

export const covisits = {
  ...group('周一', { d1xfr: xfr, d1xfnr: xfnr }),
  ...group('周二', { d2xfr: xfr, d2xfnr: xfnr }),
  ...group('周三', { d3xfr: xfr, d3xfnr: xfnr }),
  ...group('周四', { d4xfr: xfr, d4xfnr: xfnr }),
  ...group('周五', { d5xfr: xfr, d5xfnr: xfnr }),
}

/** The applicant can neither return nor end the flow; approvers get a read-only page. */
export const weekPages = {
  Apply: { buttons: applicantButtons },
  Examine: { lock: 'always' },
} as const
