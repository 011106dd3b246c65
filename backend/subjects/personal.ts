import type { Subject } from '../subject'
import { accountFunctions, accountServices } from './personal/accounts'
import { deductionFunctions } from './personal/deductions'
import { addExams, examFunctions, examServices } from './personal/exams'
import { addFiles, fileFunctions, fileServices } from './personal/files'

/** What each employee keeps about himself: his file, tax deductions, bank accounts and exam scores. */
export default {
  functions: { ...fileFunctions, ...deductionFunctions, ...accountFunctions, ...examFunctions },
  firstServices: { ...fileServices, ...accountServices, ...examServices },
  demo(firm) {
    addFiles(firm)
    addExams(firm)
  },
} satisfies Subject
