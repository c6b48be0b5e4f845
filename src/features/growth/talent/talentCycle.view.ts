/*
 * Lets the user pick a performance cycle and one of its frequencies, and shows a person's goals or
 * competencies for that pair. The cycles are loaded for the employee and the kind of content; the
 * two selects and the list below them are then drawn from the answer. A chosen cycle is also
 * written to the session variables, so it has an effect outside this view.
 */
import { sessionVars } from '#base/vars'
import { choosePolicy } from '#features/growth/performance/shared/policies'
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { emptyState } from '#ui/states'
import { getEmployeeAssessmentYear, type RatedCycle } from './talent.server'

/** The choice of a cycle and a frequency, with a person's goals or competencies in them. */
export default class TalentCycle extends View<{ employeeCode: string; shows: 'goals' | 'competencies' }> {
  /** The first one of each until the user chooses. */
  @state() private cycleId?: string
  /**
   * Undefined stands for the first frequency of the current cycle.
   */
  @state() private frequencyId?: string

  private cycles = new Following(
    this,
    () => this.options,
    ({ employeeCode, shows }) => getEmployeeAssessmentYear(employeeCode, shows === 'competencies'),
  )

  private changePerformanceCycle = (cycleId: string) => {
    this.cycleId = cycleId
    // A frequency belongs to its cycle. If the old one stayed, it would be preferred to the first
    // of the new cycle and passed on with it.
    this.frequencyId = undefined
    choosePolicy(cycleId)
    sessionVars.pmsSelectedPolicy = cycleId
    // Depends on cycleId being set above, since cycleOf reads it; in the other order the template
    // of the previous cycle would be stored.
    sessionVars.pmsSelectedPolicyAPTemplateID = this.cycleOf(this.cycles.value ?? [])?.apTemplateId
  }

  /**
   * Gives the first cycle when nothing is chosen yet, or when the chosen id isn't in the list, as
   * can happen after a change of employee. The result is undefined for an empty list.
   */
  private cycleOf = (cycles: RatedCycle[]) =>
    cycles.find(({ assessmentYearId }) => assessmentYearId === this.cycleId) ?? cycles[0]

  /**
   * Goals are looked up by the cycle's template, competencies by its year, so both ids are taken
   * from the cycle although one of them is used at a time.
   */
  private list({ assessmentYearId, apTemplateId = '' }: RatedCycle, frequencyId?: string) {
    const { employeeCode, shows } = this.options
    if (!frequencyId)
      return emptyState({ icon: icon('calendar3'), title: t('This cycle has no frequency yet') })
    return shows === 'goals'
      ? view('pmsv3MyNTeamGoalsView', { employeeCode, apTemplateId, frequencyCode: frequencyId })
      : view('tpCompetencies', { employeeCode, assessmentYearId, frequencyId })
  }

  private choice = (cycles: RatedCycle[]) => {
    // The assertion needs at least one cycle; render hands over an empty state for the other case.
    const cycle = this.cycleOf(cycles)!
    // With frequencies A and B and no choice yet, this is the id of A. With no frequencies it
    // stays undefined: the select then falls back to its disabled entry '0', and the list shows an
    // empty state.
    const frequencyId = this.frequencyId ?? cycle.frequencies.at(0)?.frequencyCodeId
    return html`<div class="form">
      ${select({
        id: 'talentCycle',
        label: t('Performance cycle'),
        value: cycle.assessmentYearId,
        choices: cycles.map(one => ({ value: one.assessmentYearId, label: one.assessmentYearName })),
        onChange: this.changePerformanceCycle,
      })}
      ${select({
        id: 'talentFrequency',
        label: t('Frequency'),
        value: frequencyId ?? '0',
        choices: [
          { value: '0', label: t('Select Frequency'), isDisabled: true },
          ...cycle.frequencies.map(one => ({ value: one.frequencyCodeId, label: one.frequencyCode })),
        ],
        onChange: chosen => {
          this.frequencyId = chosen
        },
      })}
      ${this.list(cycle, frequencyId)}
    </div>`
  }

  override render() {
    return this.cycles.show(this.choice, {
      empty: { icon: icon('calendar3'), title: t('No performance cycle') },
    })
  }
}
