import type { Row } from '../../../core/api/answers'
import { multiply, sumOf } from '../../../core/utils/money'
import { isEmpty, isEmptyOrZero, isSameValue } from '../../../core/utils/values'

/** The part of a request from which its total follows. */
export interface Shipment extends Row {
  /** The shipped lines, which only the commerce section sees; undefined until they have loaded. */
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

/** Updates the total after a change of the discount or the lines. A typed one stands until the lines change. */
function updateTotal(request: Shipment, haveLinesChanged = false) {
  const { shipped, discountprice, deducted, fh_je } = request
  const total = shipmentTotal(request)
  if (!shipped?.length || Number.isNaN(total)) return
  const formerTotal = shipmentTotal({ shipped, discountprice: deducted })
  const isTyped = !isEmptyOrZero(fh_je) && !isSameValue(fh_je, formerTotal)
  if ((haveLinesChanged || !isTyped) && !isSameValue(fh_je, total)) request.fh_je = total
  request.deducted = discountprice
}

const keysOf = (lines: readonly Row[]) => lines.map(({ oa_fhd_fact_dtl_id }) => oa_fhd_fact_dtl_id).join()

/** Takes over the lines that the server holds. When they first arrive, that is no change. */
export function setLines(request: Shipment, lines: readonly Row[]) {
  const haveChanged = !!request.shipped && keysOf(request.shipped) !== keysOf(lines)
  request.shipped = lines
  updateTotal(request, haveChanged)
}

/** Handles a typed discount. Without lines, one that exceeds the total is reset to 0. */
export function discountChanged(request: Shipment) {
  const { shipped, discountprice, fh_je } = request
  if (shipped?.length === 0 && !isEmpty(fh_je) && Number(discountprice) > Number(fh_je))
    request.discountprice = 0
  updateTotal(request)
}
