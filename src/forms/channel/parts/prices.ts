import { textOf } from '../../../core/utils/values'
import type { ChoiceOptions } from '../../../fields/choice'
import type { RowList } from '../../../rows/rowList'
import { textarea, requireRows, isEmptyOrZero, hiddenKey, product, rowList, text } from '../../engine'

/** Shared by the reports of retail price violations. */

export const offenceList = {
  title: '违规明细',
  controls: ['addxsjgwg', 'addxsjgwgconcel', 'addxsjgwgsave'],
  lockChoicesOnEdit: true,
} as const

export const hasProduct = ['cp_id', '产品规格不能为空，请选择!', isEmptyOrZero] as const

export const requireOffences = requireRows('xsjgwglist', '请填写违规零售明细！')

/** The report about a terminal, for the legacy and the second-generation form. */
export const terminalReport = {
  title: '产品零售价违规终端上报',
  fields: {
    unit_id: hiddenKey(0),
    unit_name: text('终端名称', { required: '请填写终端名称!' }),
    // The initial space lets an untouched address pass the required check. The box is shown empty.
    unit_address: {
      ...text('终端地址', { initial: ' ', required: '请填写终端地址!' }),
      format: (address: unknown) => (address === ' ' ? '' : textOf(address)),
    },
    jgwg_memo: textarea('备注'),
    jgwg_status: hiddenKey(0),
  },
}

/** The prices found at a terminal. */
export const terminalPrices = (
  options: Pick<RowList, 'store' | 'actions'>,
  products: Partial<ChoiceOptions> = {},
) =>
  rowList({
    ...offenceList,
    ...options,
    table: 'oa_xs_jgwg_dtl',
    fields: {
      ...product(
        '产品规格',
        { cp_jc: 'cp_jc', cp_id: 'cp_id' },
        { control: 'cppicker', initial: '请选择', ...products },
      ),
      ls_dj: text('零售单价', { keyboard: 'decimal' }),
    },
    checks: [hasProduct, ['ls_dj', '价格不能为空，请录入!']],
  })
