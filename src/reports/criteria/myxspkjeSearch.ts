import { period, salesCriteria } from '../parts/salescriteria'

/** The period of the contests or of a post's assessment. */
export default salesCriteria(period)
