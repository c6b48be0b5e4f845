/*
 * Draws the goals of a sheet as cards by perspective, under the total weightage and scores. A card
 * leads to the page that evaluates the goal, to its details, or to a popup for its comments. The
 * pages learn which goal was chosen from the session variables, while the popup gets the goal
 * object itself and reports back through a callback. What is shown of the manager's scores depends
 * on the container.
 */
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { fold } from '#ui/fold'
import { section } from '#ui/section'
import { emptyState } from '#ui/states'
import type { Container } from '../../shared/container'
import { evaluatedBadge, goalTasks, weightText } from '../../shared/goalFacts'
import { isStretch } from '../../shared/sheet'
import { twoDecimals } from '../../shared/twoDecimals'
import { goalsWeight } from '../../shared/weightage'
import type { PanelEvaluatedGoal, PanelEvaluation } from './evaluation.server'
import { achievementOf, capped, goalScores, levels, scorerName, scorerOf, seesManagersPart } from './scores'

type Perspective = PanelEvaluation['Perspectives'][number]

function openGoal(
  address: 'evaluateGoalsDetails' | 'saveGoals',
  model: Perspective,
  { Id }: PanelEvaluatedGoal,
) {
  // Set before navigating, because the evaluating page reads the choice while its fields are being
  // initialised.
  sessionVars.selectedPerspectiveOptions = { model, goalId: Id, isComplete: true }
  navigate(address)
}

/** What the employee gave a goal, and the manager where this level may know it: of what it can earn, and in percent. */
export function givenScores(goal: PanelEvaluatedGoal, isStretchGoal: boolean, container: Container) {
  const most = goal.GoalWeightage
  // Taken by position: the employee's entry first, then the manager's, each undefined until given.
  // An ordinary goal with weightage 20, score 15 and stretch score 3 reads “15 of 20 + 3”. A
  // stretch goal shows its stretch score against the weightage and adds nothing. Without a
  // weightage the percentage is left out, as there is nothing to measure against.
  const [own, managers] = goal.lstEvaluationDetails.map(({ Score, StretchScore }) => {
    const score = isStretchGoal ? StretchScore : Score
    const outOf = t('{count} of {total}', { count: twoDecimals(score), total: twoDecimals(most) })
    const beyond = !isStretchGoal && StretchScore ? ` + ${twoDecimals(StretchScore)}` : ''
    return html`${outOf}${beyond}${most ? html`<small class="d-block fw-normal">${achievementOf(score, most)}%</small>` : nothing}`
  })
  // The manager's score is false, not just hidden by style, where this level may not see it.
  return { 'Self score': own, 'Manager score': seesManagersPart(container) && managers }
}

function goalCard(
  container: Container,
  perspective: Perspective,
  goal: PanelEvaluatedGoal,
  redraw: () => void,
) {
  // Counts entries against what this level requires: with the employee's alone, a goal is done
  // where scorerOf gives 1 and still open where it gives 2.
  const isEvaluated = goal.lstEvaluationDetails.length >= scorerOf(container.LevelId)
  const onAdded = () => {
    // Counts up on the loaded goal itself, so the card is right after a redraw without a new
    // fetch. A count of 0 becomes 1; an undefined one stays so, since adding to it would give NaN.
    if (goal.CommentCount !== undefined) goal.CommentCount++
    redraw()
  }
  const openCommentBox = () =>
    showPopup('pmsCommentPopupView', { container, goal, isStretch: isStretch(perspective), onAdded })
  return html`
    <article class="card" aria-label=${goal.GoalName || t('Goal')}>
      <button class="item border-0 bg-transparent text-start" @click=${() => openGoal('evaluateGoalsDetails', perspective, goal)}>
        <span><b>${goal.GoalName || t('Goal')}</b></span>
        ${evaluatedBadge(isEvaluated, container)}
        <i class="bi bi-chevron-right"></i>
      </button>
      <div class="card-body py-0">
        ${facts({ Weightage: weightText(goal.GoalWeightage), ...givenScores(goal, isStretch(perspective), container) })}
        ${goal.TaskList.length ? fold(`${t('Tasks')} (${goal.TaskList.length})`, goalTasks(goal), false) : nothing}
        <div class="d-flex gap-4">
          <button class="btn btn-link btn-sm px-0" @click=${() => openGoal('saveGoals', perspective, goal)}>${t('Details')}</button>
          <button class="btn btn-link btn-sm px-0" @click=${openCommentBox}>
            ${t('Comments')} ${goal.CommentCount ? html`<span class="count">${goal.CommentCount}</span>` : nothing}
          </button>
        </div>
      </div>
    </article>`
}

function reviewerComments({ objReviewerComments }: PanelEvaluation, { LevelId }: Container) {
  // Shown from the manager's level upwards, and only where the first entry has text. The numbers
  // in front start at 1.
  if (LevelId < levels.manager || !objReviewerComments[0]?.Comment) return nothing
  return section(
    { title: t("Reviewer's comments") },
    html`<div class="card card-body gap-2">
      ${objReviewerComments.map(({ Comment }, index) => html`<p class="m-0">${index + 1}. ${Comment}</p>`)}
    </div>`,
  )
}

/** The sheet's goals by perspective, under their totals. */
export function goalsStep(evaluation: PanelEvaluation, container: Container, redraw: () => void) {
  if (!evaluation.Perspectives.length) return emptyState({ title: t('This sheet has no goals') })
  // One scorer is chosen for both totals and for the caption under them, so the name always
  // matches the figures. Without leave to see the manager's score, the employee's own totals are
  // shown.
  const scorer = container.allowedToSeeManagerScore ? levels.manager : levels.employee
  const shown = goalScores(evaluation, scorer)
  const given = (score: number) =>
    html`${capped(score)}<small class="d-block fw-normal">${scorerName(scorer)}</small>`
  return html`
    <section class="card card-body">
      ${facts({
        'Total weightage': `${goalsWeight(evaluation)}%`,
        'Total goal score': given(shown.goal),
        'Stretch score': given(shown.stretch),
      })}
    </section>
    ${reviewerComments(evaluation, container)}
    ${evaluation.Perspectives.map(perspective =>
      section(
        { title: perspective.PerspectiveName },
        html`<div class="stack">${perspective.Goals.map(goal => goalCard(container, perspective, goal, redraw))}</div>`,
      ),
    )}`
}
