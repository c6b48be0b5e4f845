import { Assessment } from './assessment'

declare global {
  interface Pages {
    compEvalViewMode: CompEvalViewMode
  }
}

/** The ratings of an open container's competencies, to read. */
export default class CompEvalViewMode extends Assessment {
  protected readonly mayRate = false
}
