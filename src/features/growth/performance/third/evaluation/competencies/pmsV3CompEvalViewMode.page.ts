import { SheetAssessment } from './sheetAssessment'

/** The ratings of an open sheet's competencies, to read. */
export default class CompEvalViewMode extends SheetAssessment {
  protected readonly mayRate = false
}
