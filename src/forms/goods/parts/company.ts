import { terminal } from '../../engine'

/** The commercial company that holds the goods. */
export const company = terminal(
  '商业公司',
  { unit_name: 'unit_name', unit_id: 'unit_id' },
  { control: 'zdmc', required: '请填写商业公司!' },
)
