/*
 * Sets up the morning meeting record, whose place may stay empty.
 */
import { routineMeeting } from './parts/meeting'

export default routineMeeting('晨会', { isPlaceOptional: true })
