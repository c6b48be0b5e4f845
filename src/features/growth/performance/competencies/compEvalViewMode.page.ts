import { Assessment } from './assessment'

declare global {
  interface Pages {
    compEvalViewMode: CompEvalViewMode
  }
}

export default class CompEvalViewMode extends Assessment {
  protected readonly mayRate = false
}
