import type { PickerFamily } from '../pages/family'
import CandidateFile from './parts/CandidateFile.vue'

/** A candidate's file, to read beside an interview. */
export default {
  folders: ['select'],
  sets: ['views', 'views_wf2'],
  view: () => ({ component: CandidateFile }),
} satisfies PickerFamily
