/*
 * Exports the form that the shared `routineMeeting` builds for 晚会.
 */
import { routineMeeting } from './parts/meeting'

export default routineMeeting('晚会')
