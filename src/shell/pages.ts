/*
 * This code maps the path of each shell page to a function that loads its component. Most loaders
 * use `import()`, so a component is fetched only when its loader is called. Pages common to both
 * page sets are written once, without their folder, and expanded into one entry per set when the
 * module is evaluated. That expansion is spread last, so a shared page would override an entry
 * above it with the same full path.
 */
import type { Component } from 'vue'
import { bothSets } from '../pages/family'
import LoginPage from './login/LoginPage.vue'

type Load = () => Promise<{ default: Component }>

/** The pages that `views` and `views_wf2` share. A component takes its set from the path. */
const sharedPages: Record<string, Load> = {
  // Keys are relative to the set's folder, so `main` becomes `views/main` and `views_wf2/main`,
  // both with the same loader.
  main: () => import('./frame/MainFrame.vue'),
  toberead: () => import('./todo/LegacyToDo.vue'),
  NewallApp: () => import('./menu/StartMenu.vue'),
  allApp: () => import('./menu/FixedMenu.vue'),
  Newxunhu: () => import('./messages/NewMessages.vue'),
  zuzar: () => import('./messages/LegacyMessages.vue'),
  'qelselect/sendmessage': () => import('./messages/NewComposer.vue'),
  'select/sendmessage': () => import('./messages/LegacyComposer.vue'),
  sendmessage: () => import('./messages/BareMessage.vue'),
  Newlogin: () => import('./login/PageSetLogin.vue'),
  // As opener of the `listedToDo` occasion, this page gets forms from `views_wf2/` in either set,
  // but sheets only in `views`.
  Newtoberead: () => import('./todo/PageSetToDo.vue'),
  sbarcode: () => import('./scan/SingleScan.vue'),
  barcode: () => import('./scan/BatchScan.vue'),
  barcodesearch: () => import('./scan/ScannedCodes.vue'),
  'file/filemanange': () => import('./files/DownloadedFiles.vue'),
  myinfo: () => import('./user/LegacyUserPage.vue'),
  qelmyinfo: () => import('./user/PageSetUserPage.vue'),
  mytmpsave: () => import('./user/SavedPage.vue'),
  // These three names share a component but not a menu: `reportMenus` has a separate list under
  // each name, so a renamed key must change in both places.
  qelreport: () => import('./reports/ReportMenu.vue'),
  Newreport: () => import('./reports/ReportMenu.vue'),
  report: () => import('./reports/ReportMenu.vue'),
  qelmainsubpage: () => import('./home/PageSetHome.vue'),
  mainsubpage: () => import('./home/LegacyHome.vue'),
  // `openArgs` in `pageSetNotices.ts` names this page as its default viewer, so the key must stay
  // in step with it.
  qelannouncement: () => import('./notices/PageSetNotice.vue'),
  announcement: () => import('./notices/LegacyNotice.vue'),
  'qelmyyzyh/yzyh': () => import('./notices/Regulations.vue'),
  qelMyYZYH: () => import('./notices/PublishedNotices.vue'),
}

/** The shell's pages by path. */
export const shellPages: Record<string, Load> = {
  // Renders nothing, and is `async` only to fit `Load`.
  index: async () => ({ default: { render: () => null } }),
  // Already in the entry chunk; `import()` would make start-up fetch the bundler's runtime as well.
  'jqviews/xlogin': async () => ({ default: LoginPage }),
  'jqviews/qel_main': () => import('./frame/SheetFrame.vue'),
  'jqviews/qel_mainsubpage': () => import('./home/HomePortal.vue'),
  'jqviews/qel_myflowportal': () => import('./todo/FlowPortal.vue'),
  'views_wf2/Newtoberead_bak': () => import('./todo/PageSetToDo.vue'),
  'jqviews/qel_myinfo': () => import('./user/UserPage.vue'),
  'jqviews/qel_changepwd': () => import('./user/PasswordPage.vue'),
  'jqviews/qel_changephonenum': () => import('./user/PhonePage.vue'),
  'jqviews/kaw_test': () => import('./login/TestPage.vue'),
  'jqviews/qel_announcement': () => import('./notices/SheetNotice.vue'),
  'jqviews/qel_pdf_view': () => import('./notices/SheetDocument.vue'),
  'views/pdf_view': () => import('./notices/DocumentNotice.vue'),
  'views/pdf_view_bak': () => import('./notices/PdfNotice.vue'),
  'views/oa_common_pdfviewer_mob': () => import('./notices/PdfViewer.vue'),
  ...Object.fromEntries(
    bothSets.flatMap((set) => Object.entries(sharedPages).map(([path, load]) => [`${set}/${path}`, load])),
  ),
}
