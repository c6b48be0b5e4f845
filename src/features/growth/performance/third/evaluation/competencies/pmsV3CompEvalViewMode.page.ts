import { SheetAssessment } from './sheetAssessment'

declare global {
  interface Pages {
    pmsV3CompEvalViewMode: CompEvalViewMode
  }
}

/** The ratings of an open sheet's competencies, to read. */
export default class CompEvalViewMode extends SheetAssessment {
  protected readonly mayRate = false
}
