/*
 * Exports the form that the shared `routineMeeting` builds for 周会.
 */
import { routineMeeting } from './parts/meeting'

export default routineMeeting('周会')
