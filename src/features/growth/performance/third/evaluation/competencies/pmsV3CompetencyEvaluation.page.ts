import { SheetAssessment } from './sheetAssessment'

declare global {
  interface Pages {
    pmsV3CompetencyEvaluation: CompetencyEvaluation
  }
}

export default class CompetencyEvaluation extends SheetAssessment {
  protected readonly mayRate = true
}
