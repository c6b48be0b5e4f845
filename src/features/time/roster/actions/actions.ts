/*
 * Builds the action buttons for a target of people or teams, and runs what a button starts. Most
 * actions lead to a popup; where one needs patterns, rate cards or times, these are fetched first
 * through `attempt`, and the popup opens only if an answer came. The page's signal travels along
 * to the popups. Giving a shift directly needs no form: it checks the target, asks the user,
 * sends, and leaves the outcome to `tellChange`.
 */
import { today } from '#base/days'
import { textMessages } from '#base/texts'
import { alert, confirm, showPopup } from '#frame/popups'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { icon } from '#ui/icon'
import { rosterDaysText } from '../parts'
import type { RosterShift } from '../roster.server'
import { employeeOf, roster } from '../store'
import { countText } from './actionPopup'
import {
  getRateCards,
  getRosterPatterns,
  getRosterWoPatterns,
  getShiftDetails,
  type RosterTarget,
} from './actions.server'
import type { PlanToGive } from './applyShift.popup'
import { noPatterns, patternPlan, patternsRefused, shiftPlan, shiftStep, weeklyOffPlan } from './plans'
import { attempt, tellChange } from './send'

/**
 * Gives undefined once the alert is closed, so a caller can write `return tell(...)` and end with
 * "no result" in the same breath.
 */
async function tell(message: string) {
  await alert({ title: t(textMessages.messageTitle.ohSnapTitle), message: t(message) })
  return undefined
}

/** At least one, or nothing once the user knows why. */
async function fetchPatterns<T>(request: () => Promise<T[] | undefined>) {
  const failed = 'Unable to fetch filters list, please try again.'
  const patterns = await attempt({ request, refused: patternsRefused, failed })
  // After a failure `patterns` is undefined, not an empty list, so the comparison is false and the
  // user, whom `attempt` has already told, gets no second message.
  return patterns?.length === 0 ? tell(noPatterns) : patterns
}

/** The plan stands before the people, who may be many: what was entered is kept by the first codes alone. */
const openPlan = (given: PlanToGive, target: RosterTarget, signal: AbortSignal) =>
  showPopup('applyShift', { ...given, ...target }, signal)

async function showApplyPatternPopup(target: RosterTarget, signal: AbortSignal) {
  const patterns = await fetchPatterns(getRosterPatterns)
  if (!patterns) return
  // The popup calls this each time it reads its plan; the list stays the one fetched above.
  const plan = () => patternPlan(patterns)
  openPlan({ title: t('Apply Pattern'), planCode: 'pattern', plan }, target, signal)
}

async function showWeeklyOffPopup(target: RosterTarget, signal: AbortSignal) {
  const patterns = await fetchPatterns(getRosterWoPatterns)
  if (!patterns) return
  const plan = () => weeklyOffPlan(patterns)
  openPlan({ title: t('Apply Weekly Off'), planCode: 'weeklyOff', plan }, target, signal)
}

async function showRateCardPopup(target: RosterTarget, signal: AbortSignal) {
  const failed = 'Unable to fetch rate cards, please try again.'
  // One text serves for both cases: an answer that holds nothing, and a failure without words of
  // its own.
  const cards = await attempt({ request: () => getRateCards(target), refused: failed, failed })
  // For chosen people their present cards come first, and the form for a new card is a step
  // further; other targets go straight to that form.
  const popup = target.from === 'genericUser' ? 'showMultipleRateCard' : 'applyRateCard'
  if (cards) showPopup(popup, { ...target, cards }, signal)
}

interface Action {
  label: string
  sign: TemplateResult
  /**
   * Left out, it counts as true through the default in `rosterButtons`.
   */
  isOffered?: boolean
  /** What comes of it ends with the page. */
  start: (target: RosterTarget, signal: AbortSignal) => unknown
}

function actionsFor({ from, employeesCode }: RosterTarget): Action[] {
  // A right that the roster does not name counts as not given.
  const { ApplyWOPatternAccess = false, RosterTransfer = false } = roster().value.rights
  // Several people's codes are joined by commas: "A1,B2" is nobody's own code, so Swap Pattern is
  // offered for a single person only.
  const onlyOne = from === 'genericUser' ? employeeOf(employeesCode) : undefined
  return [
    {
      label: 'Apply Shift',
      sign: icon('clock'),
      // Nothing is fetched here: `shiftPlan` takes its shifts from the store whenever it is
      // called.
      start: (target, signal) =>
        openPlan({ title: t('Apply Shift'), planCode: 'shift', plan: shiftPlan }, target, signal),
    },
    {
      label: ApplyWOPatternAccess ? 'Apply Shift Pattern' : 'Apply Pattern',
      sign: icon('arrow-repeat'),
      start: showApplyPatternPopup,
    },
    {
      label: 'Weekly Off',
      sign: icon('calendar-x'),
      isOffered: ApplyWOPatternAccess,
      start: showWeeklyOffPopup,
    },
    {
      label: 'Rate Card',
      sign: icon('cash-coin'),
      isOffered: RosterTransfer && from !== 'team',
      start: showRateCardPopup,
    },
    {
      label: 'Swap Pattern',
      sign: icon('arrow-left-right'),
      isOffered: !!onlyOne,
      start: (_, signal) => onlyOne && showPopup('swapPattern', { employee: onlyOne }, signal),
    },
  ]
}

/** What the user may do for these people or teams on a page. */
export const rosterButtons = (page: AnyView, target: RosterTarget) => html`<div class="tabs">
  ${actionsFor(target)
    .filter(({ isOffered = true }) => isOffered)
    .map(
      ({ label, sign, start }) =>
        html`<button class="tab" @click=${() => start(target, page.signal)}><span class="icon">${sign}</span>${t(label)}</button>`,
    )}
</div>`

/** Gives a shift without a form, after a question. True where the server has handled it. */
export async function directApplyShift({ sentId, ShiftName }: RosterShift, target: RosterTarget) {
  if (!target.numberOfEmployees) return tell('Please select employee first to open apply shift popup.')
  // Today itself passes; only a start before today is turned away.
  if (target.days.from < today()) return tell('Days before today cannot be changed.')
  const isConfirmed = await confirm({
    title: `${t('Apply')} ${ShiftName}?`,
    message: `${countText(target)}, ${rosterDaysText(target.days)}`,
    btnText: t('Apply'),
  })
  // The text after the spread replaces the `failed` that `shiftStep` brings along.
  const step = { ...shiftStep(target, sentId), failed: 'Unable to apply shift, please try again' }
  // A "no" leaves `result` false without any request.
  const result = isConfirmed && (await attempt(step))
  // A result with `isFailed` set is still an object, so it is told here and the function gives
  // true; false means declined or no usable answer.
  if (result) await tellChange(result, target.days)
  return !!result
}

/** Those of the roster's first shift. */
export async function showShiftDetails(signal: AbortSignal) {
  const failed = 'Unable to fetch shift details, please try again.'
  const [shift] = roster().value.shiftList
  if (!shift) return tell(failed)
  const times = await attempt({ request: () => getShiftDetails(shift.sentId), refused: failed, failed })
  if (times) showPopup('shiftDetails', { shift, times }, signal)
}
