import { recordForm } from '../engine'
import { customerFile } from './parts/file'

/** VIP客户资料: a second profile for the customers who are followed more closely. */
export default recordForm({
  title: 'VIP客户管理',
  ...customerFile('pub_client_vip'),
  omit: ['makeman_name', 'society_client_station'],
  pages: { 'views/Apply': {} },
})
