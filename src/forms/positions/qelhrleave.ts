import { requestForm } from '../engine'
import { correctOnStartPage } from '../parts/returned'
import { hiddenFromApplicant, leaving } from './parts/leaving'

const resignation = leaving('离职')

/** 离职申请: an employee resigns. `ExamineZw` is the step of the exit interview. */
export default requestForm({
  ...resignation,
  sets: ['views'],
  pages: {
    Apply: { fields: hiddenFromApplicant, countersign: 'back' },
    Examine: { lock: { files: 'submitted' }, onLoad: correctOnStartPage },
    ExamineZw: {
      checks: [...resignation.checks, ['talk_memo', '请填写访谈内容!']],
      onLoad: correctOnStartPage,
    },
  },
})
