import { addition } from './parts/requests'

/** A request to make chains and shops core terminals. */
export default addition('核心终端新增申请', ['全国连锁', 'KA连锁', '单店', '区域连锁'])
