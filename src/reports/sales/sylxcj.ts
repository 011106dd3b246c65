import { fromFunction, ofUser, report, type ReportContext, type Source } from '../engine'
import { chased } from '../parts/chase'

const list = fromFunction('funclistquery_url2', 'gettradcjinfobydepstationid', {
  in_dep_station_id: ['int', 'employeeStationID'],
})

async function insist(asked: ReportContext, tries = 3): ReturnType<Source> {
  const outcome = await list(asked)
  return outcome.is === 'refused' && tries > 1 ? insist(asked, tries - 1) : outcome
}

/** The distributors whose flow data a post collects, only to be read. */
export default report({ title: '商业流向采集', rows: { qelreport: ofUser(insist) }, columns: chased })
