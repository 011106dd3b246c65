/*
 * Provides the Questionnaire component as the page Qindex.
 */
import { inSets, ofFolder } from '../../pages/family'
import Questionnaire from './parts/Questionnaire.vue'

export default inSets(() => ofFolder({ Qindex: { component: Questionnaire } }))
