import { getSettings } from '../settings'

/** The endpoints of the old sheets' server. The app asks only for the counts at present. */
export function oldSheetUrls() {
  const { odscfg_baseWfurl: workflow, odscfg_bbaseurl: office } = getSettings().common
  return {
    ts_wfapi_GetMyUnProcessCount_url: `${workflow}gWorkflowCommon/GetWFCount`,
    ts_wfapi_downloadmobile: `${workflow}BuzHelper/DownloadMobile`,
    ts_wfapi_getfileno: `${workflow}gWorkflowCommon/GetFlowFileNo`,
    ts_wfapi_fileupload: `${workflow}BuzHelper/Upload`,
    ts_bbapi_uploadchat: `${office}api/Chat/UploadChat`,
    ts_wfapi_getfilelist: `${workflow}BuzHelper/GetFileInfoList`,
  }
}
