/*
 * Joins the training flows, their procedures and their demo data. A challenge is saved by the same
 * saveChallenge whether the flow or the procedure is called, so both write alike. The challenge
 * chain uses a reversed copy of confirmedChain; reversing in place would alter the shared chain
 * for its other users.
 */
import { tableRows } from '../../server/functions/tables'
import type { Subject } from '../../server/subject'
import { approval, confirmedChain, manager, ownChain } from '../../server/workflow/approvalChains'
import { flowsOf } from '../../server/workflow/versions'
import { addLevelItems, currentLevel, saveChallenge } from './levels'
import { addPaper } from './papers'

/** Training exams and the challenges of a career level. */
export default {
  flows: [
    ...flowsOf(
      '人事相关',
      [[approval('阅卷', '人事专员')]],
      [{ id: 2801, name: '培训考试上传', table: 'oa_hr_upload', folder: 'qelkssc' }],
    ),
    ...flowsOf(
      '人事相关',
      [[approval('参加考试', '销售代表')], ...ownChain],
      [
        {
          id: 2802,
          name: '培训考试',
          table: 'oa_question',
          folder: 'qelpxks',
          pages: ['Examine1', 'Examine1'],
          startsElsewhere: true,
        },
      ],
    ),
    ...flowsOf(
      '人事相关',
      [[manager], ...confirmedChain.toReversed()],
      [{ id: 2803, name: '我的冲关', table: 'oa_hr_level', folder: 'qelxygcg', save: saveChallenge }],
    ),
  ],
  functions: {
    oa_ks_getsj: tableRows('question_templet_item_mx', { templet_id: 'int' }),
    getmycurlevelbyemployeeid: currentLevel,
    pro_oa_hr_level_edit: saveChallenge,
  },
  // The two steps fill different tables and neither reads the other's rows, so their order is
  // free.
  demo(firm) {
    addPaper(firm)
    addLevelItems(firm)
  },
} satisfies Subject
