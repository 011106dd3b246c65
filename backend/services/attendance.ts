/*
 * Lists today's punches, cut down to the id and real name of each one's file, and takes new
 * punches.
 */
import { punch, punchRequest, todaysPunches } from '../firm/punches'
import { service, type Service } from '../service'
import { object, row } from '../shape'

export const attendanceServices: Record<string, Service> = {
  'attendance/today': service(object({}), (_, call) =>
    todaysPunches(call, ({ file_id, file_realname }) => ({ file_id, file_realname })),
  ),
  'attendance/punch': service(punchRequest(row), punch),
}
