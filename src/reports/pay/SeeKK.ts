import { payLines } from '../parts/paylines'

export default payLines('扣款', 'getdeductinfodetailbyBypaydetailid')
