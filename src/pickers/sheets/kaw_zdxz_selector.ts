import type { PageFamily } from '../../pages/family'
import GridTerminals from '../parts/GridTerminals.vue'

/** A terminal of the type HH of the user's post, for a grid sheet. */
export default {
  'jqselector/*': {
    component: GridTerminals,
    props: { defaultTitle: '终端选择(HH类型)', source: 'getsalesmanterminalinfobyzj1' },
  },
} satisfies PageFamily
