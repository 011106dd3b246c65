import { sumOf } from '../../../core/utils/money'
import { date, number, product, recordRows, rowList, display, text } from '../../engine'

/** The product of a line, chosen among those of the applicant's post. */
export function lineProduct(preset?: { initial: string; noKey: number }) {
  const { cp_id, cp_name } = product(
    '产品规格',
    { cp_name: 'cp_jc', cp_id: 'cp_id' },
    { control: 'cppicker', required: '产品规格不能为空，请选择!', ...preset },
  )
  return { cp_id, cp_name }
}

/** The options shared by all product lists; `parent` is the table of the owning record. */
export const productLinesOf = (parent: string) =>
  ({
    table: `${parent}_dtl`,
    lockChoicesOnEdit: true,
    controls: ['addxsjgwg', 'addxsjgwgconcel', 'addxsjgwgsave'],
    store: recordRows({ parent: `${parent}_id` }),
  }) as const

/** Three target quantities for each product of a consumer promotion, and their sum. */
export const targetLines = (parent: string) =>
  rowList({
    ...productLinesOf(parent),
    title: '产品目标',
    fields: {
      ...lineProduct(),
      mb_num1: number('目标数量一'),
      mb_num2: number('目标数量二'),
      mb_num3: number('目标数量三'),
      mb_sum_num: display('目标合计', {
        computed: { from: ['mb_num1', 'mb_num2', 'mb_num3'], value: sumOf },
      }),
    },
  })

/** The batches that are taken back from a commercial company, or destroyed there. */
export const batchLines = (title: string, parent: string) =>
  rowList({
    ...productLinesOf(parent),
    title,
    fields: {
      ...lineProduct(),
      ph: text('批号'),
      xq: date('效期', { control: 'startpicker' }),
      num: text('数量', { keyboard: 'decimal' }),
    },
    checks: [
      ['cp_name', '产品规格不能为空，请选择!'],
      ['xq', '效期不能为空，请选择!'],
      ['ph', '批号不能为空，请选择!'],
      ['num', '数量不能为空，请选择!'],
    ],
  })
