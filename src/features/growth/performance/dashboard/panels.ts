/*
 * Sorts the server's two lists into what the tabs show under one policy, and flags competencies
 * that it holds back.
 */
import { type Container, containerTypes, reviseGoalAllowed } from '../shared/container'

const allYears = '1'

/** What the two panels list under a policy. Pending competencies show only where all years do. */
export function panelRows(sent: { pending: Container[]; completed: Container[] }, policy = allYears) {
  const isListed = ({ Type, AssessmentYearId }: Container) =>
    Type !== containerTypes.unlisted && (policy === allYears || String(AssessmentYearId) === policy)
  // Under policy '12', a pending competency of year 12 is dropped from the rows but sets
  // isCompetencyLeftOut; a completed one stays listed.
  const isLeftOut = ({ Type }: Container) => policy !== allYears && Type === containerTypes.competencies
  const pending = sent.pending.filter(isListed)
  const completed = sent.completed.filter(isListed)
  return {
    pendingGoalsView: pending.filter(one => !isLeftOut(one)),
    isCompetencyLeftOut: pending.some(isLeftOut),
    completedGoalsView: completed.map(one => ({
      ...one,
      reviseGoalAllowed: reviseGoalAllowed(one, completed),
    })),
  }
}
