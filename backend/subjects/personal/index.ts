import type { Subject } from '../../server/subject'
import { accountFunctions, accountServices } from './accounts'
import { deductionFunctions } from './deductions'
import { addExams, examFunctions, examServices } from './exams'
import { addFiles, fileFunctions, fileServices } from './files'

/** Each employee's own data: personnel file, tax deductions, bank accounts and exam scores. */
export default {
  functions: { ...fileFunctions, ...deductionFunctions, ...accountFunctions, ...examFunctions },
  legacyServices: { ...fileServices, ...accountServices, ...examServices },
  demo(firm) {
    addFiles(firm)
    addExams(firm)
  },
} satisfies Subject
