import { requestForm } from '../engine'
import { correctOnStartPage } from '../parts/returned'
import { hiddenFromApplicant, leaving } from './parts/leaving'

/** 辞退申请: a manager asks for the dismissal of an employee. */
export default requestForm({
  ...leaving('辞退'),
  pages: {
    Apply: { fields: hiddenFromApplicant, buttons: ['next', 'over', 'Dis', 'term', 'Del'] },
    Examine: { lock: { files: 'submitted' }, onLoad: correctOnStartPage },
  },
})
