import { payLines } from '../parts/paylines'

export default payLines('奖金', 'gethremployeebonusdetailinfobypaydetailid')
