import type { Row } from '../api/answers'
import { auth } from './server'

// Yes-or-no queries of the legacy server that no page asks at present. Request and answer pass unchanged.
export const GetISYXbyDepID = (request: Row) => auth('crmCommon/GetISYXbyDepID', request)
export const GetIsHaveZDSM = (request: Row) => auth('crmCommon/GetIsHaveZDSM', request)
export const GetISJDKH = (request: Row) => auth('crmCommon/GetISJDKH', request)
