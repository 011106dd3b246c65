import type { Page } from '../../pages/pages'
import { apiClients } from '../api/apiClient'
import { getToken } from '../auth/logins'
import { getsheetranscfg } from './config'

/** Page paths within a page set, as one pattern. A folder stands for all of its pages. */
const pages = (names: string) => new RegExp(`^(${names.trim().split(/\s+/).join('|')})(/|$)`)

/** The pages that reload the sheet configuration when the user goes back from them. */
const reloading: Record<string, { include: RegExp; exclude: RegExp }> = {
  views: {
    include: pages(`
      NewallApp mainsubpage qelmainsubpage mytmpsave qelMyYZYH qelmyyzyh
      select qelselect qelwdrwjhzj/select_manageplane qelwdrwjhzj3/select_manageplane
      qelwcsq wcsq qelccsq qelbfxfss qelxjsq qelsqxj hr/qelydkq hr/ydkq
      qelfysq qelfyft qelclfbx qeljksq qelsctzfy
      qelzdsygg qelnewdxhd qeldxhdxb qelmddxjdh qelmdxjdx qelddrl qeldxhddx qelwlhz qelwldx
      qelzydx commercialdelivery xsfh/Examine qelxsch
      qelygsq qelbztzsq qelygwj hr/qzsq qelhrleave qelzgrm qelhrhost qelhrqxhost qeltransstation qelhrzz
      qelqssq qeljhzj qeljhzj1 qelrcxdjh qelmbzd qelmbpg qelxygcg`),
    exclude: pages(`
      select/mCtr004 select/bkhrgw select/mCtr008 select/mCtr008KHBF select/mCtr018
      select/newEmployeeSel select/sendmessage
      qelselect/mCtr003 qelselect/mCtr004 qelselect/bkhrgw qelselect/mCtr008 qelselect/mCtr008KHBF
      qelselect/mCtr018 qelselect/select_feekmmx2 qelselect/barcodeforwc qelselect/sendmessage`),
  },
  views_wf2: {
    include: /./,
    exclude: pages(`
      qelselect barcode sbarcode barcodesearch file
      qelkhbfyqss qeldzyhpqg qelxsfh qelmyarch qelwdrwjhzj/Examine qelwdrwjhzj3/Examine`),
  },
}

function reloadsOnBack(path: string): boolean {
  const [set = '', ...rest] = path.split('/')
  const [rule, name] = [reloading[set], rest.join('/')]
  return !!rule && rule.include.test(name) && !rule.exclude.test(name)
}

/** Going back from some pages reloads the configuration, so that the list below opens the right form. */
export function reloadAfter({ path, set }: Page) {
  // The start menu of `views` works with the other back end.
  const api = set === 'views_wf2' || path === 'views/NewallApp' ? apiClients.views_wf2 : apiClients.views
  if (getToken() && reloadsOnBack(path)) void getsheetranscfg(api)
}
