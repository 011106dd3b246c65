/*
 * Declares four meeting workflows that share the table oa_meet_record and the approval chain
 * ownChain, differing in id, name and folder.
 */
import type { Subject } from '../server/subject'
import type { Row } from '../server/tables'
import { ownChain } from '../server/workflow/approvalChains'
import { flowsOf } from '../server/workflow/versions'

const meeting = (id: number, kind: string, folder: string) => ({
  id,
  name: `${kind}记录`,
  table: 'oa_meet_record',
  folder,
  // Since the table is shared, meet_lx decides the flow: a row with 周会 belongs to 2404.
  owns: ({ meet_lx }: Row) => meet_lx === kind,
})

/** The records of meetings, which their organisers end themselves. */
export default {
  flows: flowsOf('行政相关', ownChain, [
    meeting(2403, '晨会', 'qelchjl'),
    meeting(2404, '周会', 'qelzhjl'),
    meeting(2405, '月会', 'qelhyjy'),
    meeting(2406, '晚会', 'qelwhjl'),
  ]),
} satisfies Subject
