import { inFolders, inSets } from '../../pages/family'
import CodeCollector from '../../ui/CodeCollector.vue'

/** The scanner page of the legacy report on cross-region selling. */
export default inSets(() => inFolders({ xsch: {} }, () => ({ component: CodeCollector })))
