import { attachPhoto, punch, punchRequest, todaysPunches } from '../firm/punches'
import { id, object, optional, text } from '../shape'
import { modelService, type FirstService } from './call'

/** The controller of the punch page, which stands outside the workflow. */
export const punchServices: Record<string, FirstService> = {
  'ydkq/GetTodayCheckedStatus': modelService(object({}), (_, call) =>
    todaysPunches(call, ({ file_id }) => ({ fileName: String(file_id), fileID: file_id })),
  ),
  'ydkq/AddhrOAWorkInout': modelService(punchRequest(text), punch),
  'ydkq/SaveCheckImgs': modelService(
    object({
      CheckinPhotoFileName: optional(id),
      CheckOutPhotoFileName: optional(id),
      MainID: id,
      in_gps_addr: text,
    }),
    ({ CheckinPhotoFileName: ofCheckIn, CheckOutPhotoFileName: ofCheckOut = 0, MainID }, call) =>
      attachPhoto(call, MainID, ofCheckIn ?? ofCheckOut, ofCheckIn !== undefined),
  ),
}
