import { inFolders, inSets } from '../../pages/family'
import CodeCollector from '../../ui/CodeCollector.vue'

/** The scanner of the purchase forms. */
export default inSets(() => inFolders({ qelzdsm: {}, zdsm: {} }, () => ({ component: CodeCollector })))
