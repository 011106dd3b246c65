/*
 * Lists the bonus lines of the pay record given by `pay_detail_id`.
 */
import { payLines } from '../parts/payLines'

export default payLines('奖金', 'gethremployeebonusdetailinfobypaydetailid')
