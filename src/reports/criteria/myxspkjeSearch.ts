import { period, salesCriteria } from '../parts/salesCriteria'

/** The period of the contests or of a post's assessment. */
export default salesCriteria(period)
