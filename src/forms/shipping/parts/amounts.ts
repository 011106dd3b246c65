import type { Row } from '../../../core/api/answers'
import { multiply, sumOf } from '../../../core/utils/money'
import { isEmpty } from '../../../core/utils/values'

/** The amount of a shipment. The firm takes the discount off each line, not once off the whole. */
export const shipmentTotal = (lines: readonly Row[], discount: unknown) =>
  sumOf(
    ...lines
      .filter(({ fact_num, fact_fh_dj }) => !isEmpty(fact_num) && !isEmpty(fact_fh_dj))
      .flatMap(({ fact_num, fact_fh_dj }) => [multiply(fact_num, fact_fh_dj), -Number(discount)]),
  )

/** A discount larger than the total is reset to 0. An empty total sets no limit. */
export const allowedDiscount = <Amount>(discount: Amount, total: unknown) =>
  !isEmpty(total) && Number(discount) > Number(total) ? 0 : discount

const largest = 999_999_999.99

/** Checks that amounts fit the server's columns. */
export const inRange = <Name extends string>(fields: Record<Name, unknown>) =>
  (Object.keys(fields) as Name[]).map(
    (name) =>
      [
        name,
        `请填写 0 到 ${largest} 之间的数字！`,
        (amount: unknown) => Number(amount) < 0 || Number(amount) > largest,
      ] as const,
  )
