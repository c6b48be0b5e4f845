/*
 * Shows a person's goals, recognition and development as tabs with one open at a time. A table of
 * parts says for each tab whether it is offered and what it shows; the view filters that table
 * once and keeps the chosen part as its state. What a tab shows is built from the current employee
 * code.
 */
import { keyed } from 'lit/directives/keyed.js'
import { isOwnCode } from '#base/identity'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { isRnRActivated } from '#session/ruleSets'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'
import { tabs } from '#ui/tabs'
import { hasCourseList, hasPerformance } from './flags'

function development(employeeCode: string): TemplateResult {
  // The Development tab is offered in every case, so it has to handle having neither performance
  // nor courses itself.
  if (!hasPerformance() && !hasCourseList())
    return emptyState({ icon: icon('mortarboard'), title: t('Nothing to show here') })
  return html`${hasPerformance() ? view('talentCycle', { employeeCode, shows: 'competencies' }) : nothing}
  ${hasCourseList() ? view('lmsProgressDetails', { employeeCode }) : nothing}`
}

interface Part {
  label: string
  /**
   * A function, so that the answer is taken when the view is created and not when the module
   * loads.
   */
  isOffered: () => boolean
  show: (employeeCode: string) => TemplateResult
}

/**
 * The order here is the order of the tabs, and the first offered part is the one open at the
 * start.
 */
const parts: Part[] = [
  {
    label: 'Goals & tasks',
    isOffered: hasPerformance,
    show: employeeCode => view('talentCycle', { employeeCode, shows: 'goals' }),
  },
  {
    label: 'Recognition',
    isOffered: isRnRActivated,
    // The user's own dashboard takes no code; another person's recognition is a different view
    // that needs one.
    show: employeeCode =>
      isOwnCode(employeeCode) ? view('rnrDashboardView') : view('rnrLeaderBoardProfile', { employeeCode }),
  },
  { label: 'Development', isOffered: () => true, show: development },
]

/** A person's goals, recognition and development, one at a time. */
export default class TalentTabs extends View<{ employeeCode: string }> {
  /**
   * Must stand before shown, whose first value is read from it. It can't be empty, because the
   * last part is always offered, and that is what the assertion below relies on.
   */
  private readonly offered = parts.filter(({ isOffered }) => isOffered())
  @state() private shown = this.offered[0]!

  override render() {
    // The code and the tab's label together form the key of the content below. When either
    // changes, lit builds that content anew instead of updating what stands there.
    const { employeeCode } = this.options
    const { shown } = this
    // The room stays while a tab loads, so that the page doesn't jump.
    return html`<div class="mt-4" style="min-height: 60dvh">
      ${tabs({
        label: t('Growth'),
        value: shown,
        choices: this.offered.map(value => ({ value, label: t(value.label) })),
        onChange: chosen => {
          this.shown = chosen
        },
      })}
      ${keyed(`${employeeCode} ${shown.label}`, shown.show(employeeCode))}
    </div>`
  }
}
