import { SheetAssessment } from './sheetAssessment'

export default class CompetencyEvaluation extends SheetAssessment {
  protected readonly mayRate = true
}
