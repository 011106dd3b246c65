import { inSets } from '../../pages/family'
import CandidateFile from '../parts/CandidateFile.vue'

/** A candidate's file, to read beside an interview. */
export default inSets(() => ({ 'select/*': { component: CandidateFile } }))
