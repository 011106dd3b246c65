import type { Row } from '../../../core/api/answers'
import { multiply, sumOf } from '../../../core/utils/money'
import { functionCall } from '../../../core/api/procedures'
import {
  isEmptyOrZero,
  number,
  recordRows,
  rowList,
  checkRows,
  display,
  text,
  type Check,
  type Form,
  type RowOwner,
  type Values,
} from '../../engine'
import { seeding } from '../../parts/seeding'
import { lineAmount } from './launch'

const costFields = {
  mc: text('名称'),
  dj: number('单价(元)', { initial: 0 }),
  sl: number('数量', { initial: 0 }),
  je: display('金额(元)', { initial: 0, computed: lineAmount }),
}

export type LineCheck = Check<Values<typeof costFields>, RowOwner>

/** The cost lines of a store activity. */
export const costLines = (table: string, checks: readonly LineCheck[]) =>
  rowList({
    title: '费用明细',
    table: `${table}_dtl`,
    fields: costFields,
    // The server's standard lines can come with a price and a quantity, but without their amount.
    onOpen(line) {
      if (isEmptyOrZero(line.je)) line.je = multiply(line.sl, line.dj) || line.je
    },
    checks,
    updateChecks: true,
    controls: ['addxsjgwg', 'addxsjgwgconcel', 'addxsjgwgsave'],
    store: recordRows({ parent: `${table}_id` }),
  })

const standardLines = ({ key, definition }: Form) =>
  functionCall('pro_oa_hdsq_dtl', [
    // The server's parameter name has a trailing space.
    ['in_id ', 'int', key()],
    ['in_lx', 'varchar', `${definition.title}表`],
  ])

/** The server creates the default cost lines of each kind of form. */
export const seedsCosts = seeding('xsjgwglist', standardLines)

export const requireCosts = checkRows(
  'xsjgwglist',
  (lines) => sumOf(...lines.map(({ je }) => je)) === 0 && '请填写申请明细后转下一步',
)

export const isNamed: LineCheck = ['mc', '请填写名称！']

interface Cap {
  yuan: number | ''
  message?: string
}

const samples = '试饮样品数量(盒)'

/** Samples are capped by their pack. The 18-pack has three regional prices, of which only the highest is enforced. */
const sampleCaps = new Map<unknown, Cap>([
  [
    '澄羽10ml*18支',
    {
      yuan: 19,
      message: '试饮样品（数量）单价：省外不能大于18.06，浙江区域线不能大于19，浙江KA线不能大于17.71',
    },
  ],
  ['澄羽10ml*12支', { yuan: 16.5 }],
])

const itemCaps = new Map<unknown, Cap>([
  ['家庭装爆珠口罩(盒)', { yuan: 3.25 }],
  ['包扎袋(含拉花 个)', { yuan: 0.2 }],
])

/** Returns the validation error for a trial-drink line's unit price (dj). An unknown sample pack is capped at 0. */
export function djcheck({ mc, dj }: Row, product: unknown): string | false {
  const cap: Cap | undefined = mc === samples ? (sampleCaps.get(product) ?? { yuan: '' }) : itemCaps.get(mc)
  return !!cap && Number(dj) > Number(cap.yuan) && (cap.message ?? `${String(mc)}单价不能大于${cap.yuan}`)
}
