import type { Row } from '../api/answers'
import { auth } from './server'

// Queries of the legacy server that no page asks at present. Request and answer pass unchanged.
export const GetISYXbyDepID = (request: Row) => auth('crmCommon/GetISYXbyDepID', request)
export const GetIsHaveZDSM = (request: Row) => auth('crmCommon/GetIsHaveZDSM', request)
export const GetISJDKH = (request: Row) => auth('crmCommon/GetISJDKH', request)
export const GetUserAndDept = () => auth('Common/GetUserAndDept', {})
export const GetMessageList = (Count: number, ModuleID: number, State: number) =>
  auth('DoorIndex/GetMessageList', { Count, MessageID: 0, State, ModuleID })
export const GetMessageDetails = (id: number) => auth('DoorIndex/GetMessageDetails', id)
