import { payLines } from '../parts/paylines'

export default payLines('福利', 'gethremployeewelfaredetailinfoBypaydetailid')
