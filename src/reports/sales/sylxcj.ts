/*
 * Shows the collection rows of the user's post, repeating a refused request before giving up.
 */
import { fromFunction, withUser, report, type ReportContext, type Source } from '../engine'
import { collectionColumns } from '../parts/collection'

const list = fromFunction('funclistquery_url2', 'gettradcjinfobydepstationid', {
  in_dep_station_id: ['int', 'employeeStationID'],
})

/**
 * Other outcomes return at once. With 3 tries the list is requested at most three times, and the
 * last outcome stands.
 */
async function withRetry(context: ReportContext, tries = 3): ReturnType<Source> {
  const outcome = await list(context)
  return outcome.is === 'refused' && tries > 1 ? withRetry(context, tries - 1) : outcome
}

/** The distributors whose flow data a post collects, read-only. */
export default report({
  title: '商业流向采集',
  rows: { qelreport: withUser(withRetry) },
  columns: collectionColumns,
})
