import { inFolders, inSets } from '../../pages/family'
import CodeCollector from '../../ui/CodeCollector.vue'

/** The scanner of the first generation's report of cross-region selling. */
export default inSets(() => inFolders({ xsch: {} }, () => ({ component: CodeCollector })))
