import type { Subject } from '../subject'
import { freeRoad } from '../workflow/roads'
import { flowsOf } from '../workflow/versions'

/** Suggestions, the hotline, publishing and requests in free form. */
export default {
  flows: flowsOf('行政相关', freeRoad, [
    { id: 2201, name: '自定义审批', table: 'oa_xs_zdy', folder: 'qelqssq' },
  ]),
} satisfies Subject
