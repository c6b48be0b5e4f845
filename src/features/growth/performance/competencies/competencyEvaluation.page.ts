import { Assessment } from './assessment'

declare global {
  interface Pages {
    competencyEvaluation: CompetencyEvaluation
  }
}

export default class CompetencyEvaluation extends Assessment {
  protected readonly mayRate = true
}
