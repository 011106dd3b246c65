/*
 * Provides the ExamPaper component as the page Examine2.
 */
import { inSets, ofFolder } from '../../pages/family'
import ExamPaper from './parts/ExamPaper.vue'

export default inSets(() => ofFolder({ Examine2: { component: ExamPaper } }))
