/*
 * Gathers the function records of the single subjects into two lists, kept apart so that the
 * sales-data functions can be served on their own. The records are listed unmerged, so a name that
 * occurs in two of them goes unnoticed here.
 */
import { accountFunctions } from './account'
import { areaFunctions } from './areas'
import { budgetFunctions } from './budgets'
import { customerFunctions } from './customers'
import { flowLists } from './flowlists'
import { invoiceFunctions } from './invoices'
import { lookups } from './lookups'
import { noticeFunctions } from './notices'
import { organisationFunctions } from './organisation'
import { periodFunctions, salesMonths } from './periods'
import { procedures } from './procedures'
import { salesFunctions } from './sales'

/** The functions that belong to no one subject. */
export const commonFunctions = [
  lookups,
  accountFunctions,
  organisationFunctions,
  periodFunctions,
  budgetFunctions,
  customerFunctions,
  areaFunctions,
  flowLists,
  invoiceFunctions,
  noticeFunctions,
  procedures,
]

/**
 * salesMonths is defined beside the period functions but answers at the sales-data endpoint.
 */
export const commonSalesFunctions = [salesFunctions, salesMonths]
