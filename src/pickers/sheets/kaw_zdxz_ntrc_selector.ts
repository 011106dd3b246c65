import type { PageFamily } from '../../pages/family'
import GridTerminals from '../parts/GridTerminals.vue'

/** Any terminal of the user's post, for a grid sheet. */
export default {
  'jqselector/*': {
    component: GridTerminals,
    props: { defaultTitle: '终端选择(无限制)', source: 'getsalesmanterminalinfobyzj' },
  },
} satisfies PageFamily
