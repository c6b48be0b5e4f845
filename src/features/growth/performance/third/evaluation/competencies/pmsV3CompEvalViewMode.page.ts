import { SheetAssessment } from './sheetAssessment'

declare global {
  interface Pages {
    pmsV3CompEvalViewMode: CompEvalViewMode
  }
}

export default class CompEvalViewMode extends SheetAssessment {
  protected readonly mayRate = false
}
