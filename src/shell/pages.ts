import type { Component } from 'vue'
import LoginPage from './login/LoginPage.vue'

type Load = () => Promise<{ default: Component }>

const frame: Load = () => import('./frame/MainFrame.vue')
const startMenu: Load = () => import('./menu/StartMenu.vue')
const legacyToDo: Load = () => import('./todo/LegacyToDo.vue')
const fixedMenu: Load = () => import('./menu/FixedMenu.vue')
const newMessages: Load = () => import('./messages/NewMessages.vue')
const legacyMessages: Load = () => import('./messages/LegacyMessages.vue')
const newComposer: Load = () => import('./messages/NewComposer.vue')
const legacyComposer: Load = () => import('./messages/LegacyComposer.vue')
const bareMessage: Load = () => import('./messages/BareMessage.vue')
const pageSetLogin: Load = () => import('./login/PageSetLogin.vue')
const pageSetToDo: Load = () => import('./todo/PageSetToDo.vue')
const singleScan: Load = () => import('./scan/SingleScan.vue')
const batchScan: Load = () => import('./scan/BatchScan.vue')
const scannedCodes: Load = () => import('./scan/ScannedCodes.vue')
const downloadedFiles: Load = () => import('./files/DownloadedFiles.vue')
const legacyUser: Load = () => import('./user/LegacyUserPage.vue')
const pageSetUser: Load = () => import('./user/PageSetUserPage.vue')
const saved: Load = () => import('./user/SavedPage.vue')
const reportMenu: Load = () => import('./reports/ReportMenu.vue')
const pageSetHome: Load = () => import('./home/PageSetHome.vue')
const legacyHome: Load = () => import('./home/LegacyHome.vue')
const pageSetNotice: Load = () => import('./notices/PageSetNotice.vue')
const legacyNotice: Load = () => import('./notices/LegacyNotice.vue')
const regulations: Load = () => import('./notices/Regulations.vue')
const publishedNotices: Load = () => import('./notices/PublishedNotices.vue')

/** The shell's pages by path. A component shared by both page sets takes its set from the path. */
export const shellPages: Record<string, Load> = {
  index: async () => ({ default: { render: () => null } }),
  // Already in the entry chunk; `import()` would make start-up fetch the bundler's runtime as well.
  'jqviews/xlogin': async () => ({ default: LoginPage }),
  'jqviews/qel_main': () => import('./frame/SheetFrame.vue'),
  'jqviews/qel_mainsubpage': () => import('./home/HomePortal.vue'),
  'jqviews/qel_myflowportal': () => import('./todo/FlowPortal.vue'),
  'views/main': frame,
  'views_wf2/main': frame,
  'views/toberead': legacyToDo,
  'views_wf2/toberead': legacyToDo,
  'views/NewallApp': startMenu,
  'views_wf2/NewallApp': startMenu,
  'views/allApp': fixedMenu,
  'views_wf2/allApp': fixedMenu,
  'views/Newxunhu': newMessages,
  'views_wf2/Newxunhu': newMessages,
  'views/zuzar': legacyMessages,
  'views_wf2/zuzar': legacyMessages,
  'views/qelselect/sendmessage': newComposer,
  'views_wf2/qelselect/sendmessage': newComposer,
  'views/select/sendmessage': legacyComposer,
  'views_wf2/select/sendmessage': legacyComposer,
  'views/sendmessage': bareMessage,
  'views_wf2/sendmessage': bareMessage,
  'views/Newlogin': pageSetLogin,
  'views_wf2/Newlogin': pageSetLogin,
  'views/Newtoberead': pageSetToDo,
  'views_wf2/Newtoberead': pageSetToDo,
  'views_wf2/Newtoberead_bak': pageSetToDo,
  'views/sbarcode': singleScan,
  'views_wf2/sbarcode': singleScan,
  'views/barcode': batchScan,
  'views_wf2/barcode': batchScan,
  'views/barcodesearch': scannedCodes,
  'views_wf2/barcodesearch': scannedCodes,
  'views/file/filemanange': downloadedFiles,
  'views_wf2/file/filemanange': downloadedFiles,
  'jqviews/qel_myinfo': () => import('./user/UserPage.vue'),
  'jqviews/qel_changepwd': () => import('./user/PasswordPage.vue'),
  'jqviews/qel_changephonenum': () => import('./user/PhonePage.vue'),
  'jqviews/kaw_test': () => import('./login/TestPage.vue'),
  'views/myinfo': legacyUser,
  'views_wf2/myinfo': legacyUser,
  'views/qelmyinfo': pageSetUser,
  'views_wf2/qelmyinfo': pageSetUser,
  'views/mytmpsave': saved,
  'views_wf2/mytmpsave': saved,
  'views/qelreport': reportMenu,
  'views_wf2/qelreport': reportMenu,
  'views/Newreport': reportMenu,
  'views_wf2/Newreport': reportMenu,
  'views/report': reportMenu,
  'views_wf2/report': reportMenu,
  'views/qelmainsubpage': pageSetHome,
  'views_wf2/qelmainsubpage': pageSetHome,
  'views/mainsubpage': legacyHome,
  'views_wf2/mainsubpage': legacyHome,
  'views/qelannouncement': pageSetNotice,
  'views_wf2/qelannouncement': pageSetNotice,
  'jqviews/qel_announcement': () => import('./notices/SheetNotice.vue'),
  'views/announcement': legacyNotice,
  'views_wf2/announcement': legacyNotice,
  'views/qelmyyzyh/yzyh': regulations,
  'views_wf2/qelmyyzyh/yzyh': regulations,
  'views/qelMyYZYH': publishedNotices,
  'views_wf2/qelMyYZYH': publishedNotices,
  'jqviews/qel_pdf_view': () => import('./notices/SheetDocument.vue'),
  'views/pdf_view': () => import('./notices/DocumentNotice.vue'),
  'views/pdf_view_bak': () => import('./notices/PdfNotice.vue'),
  'views/oa_common_pdfviewer_mob': () => import('./notices/PdfViewer.vue'),
}
