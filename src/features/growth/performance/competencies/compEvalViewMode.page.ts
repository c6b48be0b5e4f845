import { Assessment } from './assessment'

/** The ratings of an open container's competencies, to read. */
export default class CompEvalViewMode extends Assessment {
  protected readonly mayRate = false
}
