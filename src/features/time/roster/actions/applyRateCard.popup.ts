/*
 * Sends two requests from one form: the change of card, then the step of whichever plan the mode
 * names. The second goes out only if the first succeeded. Where no start day is set, the form
 * opens on the first day of the coming two weeks on which all the people share a shift, and that
 * shift counts as chosen until the user picks another. So a mere change of rate can be sent
 * without touching the shift.
 */
import { addDays, eachDay, today } from '#base/days'
import { tell } from '#frame/popups'
import { html, state, t } from '#frame/view'
import { isSameId } from '#server/read'
import { radios, select } from '#ui/choices'
import { facts } from '#ui/facts'
import { Form } from '#ui/form'
import { Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import type { Days } from '../roster.server'
import { commonShift, oneDay } from '../rules'
import { isLoaded, roster } from '../store'
import { ActionPopup } from './actionPopup'
import { changeRateCard, getRosterPatterns, type RateCards } from './actions.server'
import { patternPlan, shiftPlan } from './plans'
import { afterRateCard } from './results'
import { attempt } from './send'

/**
 * Keyed by `mode`; in `send` these texts replace the plan's own `failed`.
 */
const secondStepFailed = {
  Shift: 'Something went wrong to apply shifts, please try again.',
  Pattern: 'Unable to fetch filters list, please try again.',
}

/** Moves people to another rate card, and then gives them a shift or a pattern. */
export default class ApplyRateCard extends ActionPopup<{ cards: RateCards }> {
  @staying @state() private mode: 'Shift' | 'Pattern' = 'Shift'
  private chosen = new Form(this, { payGroupID: '' })
  private patterns = new Fetched(this, async () => (await getRosterPatterns()) ?? [])

  protected get plan() {
    // Without a loaded value `patternPlan` falls back to an empty list.
    return this.mode === 'Shift' ? shiftPlan() : patternPlan(this.patterns.value)
  }

  override connectedCallback() {
    super.connectedCallback()
    // A start day that is already there, such as one handed over by another popup, is kept.
    if (this.form.values.from) return
    const days = eachDay(today(), addDays(today(), 13)).map(oneDay)
    // Each day is tried by itself, earliest first. If none has a common shift, the form is left as
    // it was.
    const unchanged = days.find(day => this.presentShift(day))
    if (unchanged) this.form.reset(unchanged)
  }

  /** Where all of them have the same on these days. */
  private presentShift(days: Days) {
    const codes = new Set(this.options.employeesCode.split(','))
    const people = roster().value.rosterEmployeeList.filter(({ EmployeeCode }) => codes.has(EmployeeCode))
    // A shift common to some of them proves nothing about the rest: with 5 of 6 people in the
    // loaded list, or with days not loaded, the answer is undefined.
    const areKnown = people.length === this.options.numberOfEmployees && isLoaded(days)
    return areKnown ? commonShift(people, days) : undefined
  }

  /** Whoever wants only the rate leaves the shift as it is. */
  protected override get block() {
    // The user's own choice wins. A pattern's blocks are places in its list, such as "2", so a
    // shift's code must not slip in there.
    if (super.block || this.mode === 'Pattern') return super.block
    return this.presentShift(this.target.days) ?? ''
  }

  protected override timesText() {
    // Holds as well when the user has picked the very shift that they already have.
    const stays = !!this.block && this.block === this.presentShift(this.target.days)
    return stays ? `${super.timesText()} (${t('stays as it is')})` : super.timesText()
  }

  private get isForOne() {
    return this.options.numberOfEmployees === 1
  }

  private get presentCard() {
    return this.options.cards.employeePayGroup[0]?.payGroupDescription
  }

  private get offered() {
    const { payGroupMaster } = this.options.cards
    // A single person is not offered the card already held, which is compared by its description.
    // Several people may hold different cards, so for them the list stays whole and `send` does
    // the checking.
    return payGroupMaster.filter(card => !this.isForOne || card.payGroupDescription !== this.presentCard)
  }

  private get card() {
    const { offered } = this
    // A sole card counts as chosen without a tap. Otherwise this is undefined until the user has
    // selected one.
    if (offered.length === 1) return offered[0]
    return offered.find(({ payGroupID }) => isSameId(payGroupID, this.chosen.values.payGroupID))
  }

  private async refuse(message: string) {
    await tell(message)
    // False says that no card was changed; a failed second step gives undefined instead.
    return false as const
  }

  protected override async send() {
    // Read together before the first await, so both requests belong to the same state of the form
    // even if it changes meanwhile.
    const { card, step, target, mode } = this
    if (!card)
      return this.refuse(
        this.offered.length ? 'Please select a rate card.' : 'There is no other rate card to choose.',
      )
    const isHeld = this.options.cards.employeePayGroup.some(({ payGroupID }) =>
      isSameId(payGroupID, card.payGroupID),
    )
    // One holder among several people is enough to turn the whole change down.
    if (isHeld && !this.isForOne) return this.refuse('Selected rate card already assigned for selected user.')
    const isChanged = await attempt({
      // `attempt` takes undefined for a refusal, so any answer that arrives is turned into true.
      request: () => changeRateCard(target, card).then(() => true),
      refused: 'Something went wrong to apply new rate card, please try again',
      failed: 'Falied to apply rate card, please try again later.',
    })
    if (!isChanged) return false
    // Whatever comes of this, the popup closes: the card must not be changed twice.
    const result = await attempt({ ...step, failed: secondStepFailed[mode], isSecond: true })
    // A failure passes through as undefined: because of `isSecond`, `attempt` has already told it
    // together with the changed card.
    return result && afterRateCard(result)
  }

  override render() {
    const { mode } = this
    // Switching the mode also clears the block, since a shift's code and a place in a pattern
    // cannot stand for each other.
    const body = html`
      ${facts(this.isForOne ? { 'Present rate card': this.presentCard } : { Employees: this.options.numberOfEmployees }, { missing: '–' })}
      ${select({
        label: t('New rate card'),
        ...this.chosen.bind('payGroupID'),
        value: this.card?.payGroupID,
        isRequired: true,
        empty: this.card ? undefined : t('Select'),
        choices: this.offered.map(card => ({ value: card.payGroupID, label: card.payGroupDescription })),
      })}
      <small>${t('The new rate holds at once. For a later start, come back on that day.')}</small>
      ${radios({
        id: 'rateCardMode',
        label: t('Apply {mode} for the {count} Employee Started with:', {
          mode: t(mode),
          count: this.options.numberOfEmployees,
        }),
        value: mode,
        isInline: true,
        choices: [
          { value: 'Shift', label: t('Shift') },
          { value: 'Pattern', label: t('Pattern') },
        ],
        onChange: other => {
          this.mode = other
          this.form.set({ block: '' })
        },
      })}
      ${mode === 'Shift' ? this.fields() : this.patterns.show(() => this.fields())}`
    return this.sheet(t('Apply Rate Card'), body)
  }
}
