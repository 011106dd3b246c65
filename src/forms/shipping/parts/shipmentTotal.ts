import type { Row } from '../../../core/api/answers'
import { multiply, sumOf } from '../../../core/utils/money'
import { isEmpty, isSameValue, isUnset } from '../../../core/utils/values'

/** The part of a request from which its total follows. */
export interface Shipment extends Row {
  /** Whether the user handles the commerce section's step, at which the lines are picked. */
  fahuoflag?: boolean
  /** The shipped lines; undefined until they have loaded. */
  shipped?: readonly Row[]
  /** The discount that the total accounts for. */
  deducted?: unknown
}

const isComplete = ({ fact_num, fact_fh_dj }: Row) => !isEmpty(fact_num) && !isEmpty(fact_fh_dj)

/**
 * The amount of a shipment; NaN if a figure can't be read. The firm takes the discount off each line, not once off
 * the whole.
 */
export const shipmentTotal = ({ shipped = [], discountprice }: Shipment) =>
  sumOf(
    ...shipped
      .filter(isComplete)
      .flatMap(({ fact_num, fact_fh_dj }) => [multiply(fact_num, fact_fh_dj), -Number(discountprice)]),
  )

function calculateTotal(request: Shipment) {
  const total = shipmentTotal(request)
  if (!request.shipped?.length || Number.isNaN(total)) return
  if (!isSameValue(request.fh_je, total)) request.fh_je = total
  request.deducted = request.discountprice
}

/** Whether the total follows from the lines and the discount. One that was typed stands until the lines change. */
function isCalculated({ fahuoflag, shipped, deducted, fh_je }: Shipment) {
  const total = shipmentTotal({ shipped, discountprice: deducted })
  // A discount that couldn't be read has kept the lines from setting the total.
  return Number.isNaN(total) ? fahuoflag : isSameValue(fh_je, total)
}

const keysOf = (lines: readonly Row[] = []) =>
  lines.map(({ oa_fhd_fact_dtl_id }) => oa_fhd_fact_dtl_id).join()

/**
 * Takes over the lines that the server holds. Where they are picked they set the total, also on a later visit: they are
 * stored at once, but the total only by a step.
 */
export function setLines(request: Shipment, lines: readonly Row[]) {
  const haveChanged = keysOf(request.shipped) !== keysOf(lines)
  request.shipped = lines
  if ((request.fahuoflag && haveChanged) || isCalculated(request)) calculateTotal(request)
}

/** Handles a typed discount. Without lines, one that exceeds the total is reset to 0. */
export function discountChanged(request: Shipment) {
  const { shipped, discountprice, fh_je } = request
  if (shipped?.length === 0 && !isUnset(fh_je) && Number(discountprice) > Number(fh_je))
    request.discountprice = 0
  if (isCalculated(request)) calculateTotal(request)
}
