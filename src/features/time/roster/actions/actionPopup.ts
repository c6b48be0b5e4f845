/*
 * Gives the roster's actions their common form: a choice of shift or pattern, two days, and the
 * way from there to the server. A subclass supplies the plan, which says what can be chosen and
 * which step the choice leads to. The form's values, joined with the people from the options, make
 * up the target of that step. Submitting runs the step, tells the change if there is one, and
 * closes the popup. The shifts come from the shared roster store, which the popup watches and
 * which may fill up after it has opened.
 */
import { type Day, isDay, today } from '#base/days'
import { textMessages } from '#base/texts'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { toldTime } from '#ui/dayName'
import { faultText, field } from '#ui/field'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'
import { choiceChips } from '../parts'
import { employeeOf, lastDay, refreshRoster, roster } from '../store'
import { getShiftDetails, type RosterTarget } from './actions.server'
import { noPatterns, type RosterPlan } from './plans'
import type { RosterResult } from './results'
import { attempt, tellChange } from './send'

interface Values {
  /**
   * Empty until the user picks one; the `pattern` getter then stands in with the first pattern on
   * offer.
   */
  pattern: string
  block: string
  from: Day
  to: Day
}

/** Who is alone is named. */
export function countText({ employeesCode, numberOfEmployees, from }: RosterTarget) {
  // All of `employeesCode` is looked up as a single code, so the name belongs to a target of one
  // person, as in "1 Employees: Priya Nair"; several show the count.
  const count = `${numberOfEmployees} ${t(from === 'team' ? 'Teams' : 'Employees')}`
  const name = from !== 'team' && employeeOf(employeesCode)?.EmployeeName
  return name ? `${count}: ${name}` : count
}

/**
 * Gives false for a day that can be planned. The check for a real day comes first: an empty text
 * sorts before every date and would otherwise be called a past day.
 */
function dayFault(day: Day) {
  if (!isDay(day)) return 'Please choose a date.'
  if (day < today()) return 'Days before today cannot be changed.'
  return day > lastDay() && 'You can plan at most a year ahead.'
}

/**
 * The middle of the three sorted days, which keeps a day between today and the last plannable one.
 * With today 2026-03-17, the day 2026-03-10 becomes 2026-03-17, while 2026-03-20 stays.
 */
const plannable = (day: Day) => [today(), day, lastDay()].sort()[1]!

/** The form under every action of the roster: a shift or a pattern, and the days for it. */
export abstract class ActionPopup<More = unknown> extends View<RosterTarget & More, true> {
  /**
   * A subclass sets its fields after those of this class, so the initialisers here may read the
   * plan only inside callbacks.
   */
  protected abstract readonly plan: RosterPlan

  /**
   * A plan without `patterns` gives plain shifts and needs one chosen; an empty list means that
   * there are no patterns to apply. The chosen shift is looked up among the present ones, so one
   * that has since gone from the list no longer counts.
   */
  protected form: Form<Values> = new Form<Values>(
    this,
    { pattern: '', block: '', from: '', to: '' },
    ({ from, to }) => ({
      pattern: this.plan.patterns?.length === 0 && noPatterns,
      block:
        !this.plan.patterns &&
        !this.plan.blocksOf('').some(({ id }) => id === this.block) &&
        'Please select a shift.',
      from: dayFault(from),
      to: dayFault(to) || (to < from && textMessages.soc_messages.date_message),
    }),
  )

  /** When the chosen shift is: its name may not tell. */
  private times = new Following(
    this,
    () =>
      !this.plan.patterns && roster().value.shiftList.find(({ ShiftId }) => ShiftId === this.block)?.sentId,
    getShiftDetails,
  )

  constructor() {
    super()
    // The shifts may come late.
    roster().watch(this)
  }

  /**
   * Days that lie partly in the past are cut to what can be planned: 16 to 18 March, opened on the
   * 17th, becomes 17 to 18 March. If the last day is past too, both fields stay empty and the
   * check asks for a date.
   */
  override connectedCallback() {
    super.connectedCallback()
    const { from, to } = this.options.days
    // Where all of them are past, no other day takes their place unasked.
    if (to >= today()) this.form.reset({ from: plannable(from), to: plannable(to) })
  }

  private get pattern() {
    return this.form.values.pattern || (this.plan.patterns?.[0] ?? '')
  }

  /** The shift to give, or the one that a pattern starts with. */
  protected get block() {
    return this.form.values.block
  }

  /** With the days that stand in the form. */
  protected get target(): RosterTarget {
    // The days come from the form and not from the options, which hold those the popup was opened
    // with.
    const { employeesCode, numberOfEmployees, from } = this.options
    const { values } = this.form
    return { employeesCode, numberOfEmployees, from, days: { from: values.from, to: values.to } }
  }

  /**
   * Built anew at each read, so it carries the form's values of that moment.
   */
  protected get step() {
    return this.plan.step(this.target, this.pattern, this.block)
  }

  /** False where nothing has changed, which the user has read. */
  protected async send(): Promise<RosterResult | false | undefined> {
    // An attempt that gives nothing becomes false: `submit` then tells no change but still closes.
    return (await attempt(this.step)) ?? false
  }

  /**
   * Closing comes last, after the user has been told. An error thrown while sending skips both and
   * leaves the form open to try again.
   */
  private submit = async () => {
    const result = await this.form.send(() => this.send())
    if (result) await tellChange(result, this.target.days)
    this.close(true)
  }

  /**
   * Subclasses can replace the body and the button's label, while submitting keeps to the same
   * path. The button has no type and is therefore a submit button.
   */
  protected sheet(title: string, body = this.fields(), button = t('Apply')) {
    const foot = html`<button class="btn btn-primary w-100">${button}</button>`
    return sheet(this, { title, body, foot, onSubmit: this.submit })
  }

  /**
   * The limits guide the date picker; a date typed outside them is caught by `dayFault`.
   */
  protected fields(): TemplateResult {
    const limits = { type: 'date', min: today(), max: lastDay() } as const
    return html`
      <p class="box"><i class="bi bi-people"></i>${countText(this.options)}</p>
      ${this.plan.patterns?.length === 0 ? html`<p class="box py-2">${t(noPatterns)}</p>` : this.choice()}
      <div class="row">
        <div class="col-6">${field({ label: t('From'), ...limits, ...this.form.bind('from') })}</div>
        <div class="col-6">${field({ label: t('To'), ...limits, ...this.form.bind('to') })}</div>
      </div>`
  }

  /**
   * The non-breaking space keeps the line's height while the times are unknown, so nothing below
   * it jumps when they arrive.
   */
  protected timesText() {
    const { InTime, OutTime } = this.times.value ?? {}
    return InTime && OutTime ? `${toldTime(InTime)} – ${toldTime(OutTime)}` : '\u00a0'
  }

  private choice() {
    // `blocksOf` is called here without its plan, so a plan must not use `this` in it.
    const { patterns, heading, hint, blocksOf } = this.plan
    const blocks = blocksOf(this.pattern).map(({ id, label }) => ({
      label,
      isChosen: id === this.block,
      onTap: () => this.form.set({ block: id }),
    }))
    // Choosing another pattern clears the shift, which belonged to the former one. `value` stands
    // after the bound properties so that the first pattern shows as chosen while the form's own
    // value is still empty. Without patterns, an empty list has two readings: the shifts failed to
    // load and can be fetched again, or there are none.
    return html`
      ${
        patterns
          ? select({
              label: t('Pattern'),
              choices: patterns.map(code => ({ value: code, label: code })),
              ...this.form.bind('pattern', () => this.form.set({ block: '' })),
              value: this.pattern,
            })
          : nothing
      }
      <div>
        <h2 class="mb-1">${t(heading)}</h2>
        ${
          blocks.length || patterns
            ? choiceChips(t(heading), blocks)
            : roster().value.hasNoShifts
              ? failedLine({ error: true, load: () => refreshRoster() }, t('The shifts did not load'))
              : html`<p class="box py-2">${t('There are no shifts to choose from.')}</p>`
        }
        ${patterns ? nothing : html`<small class="d-block" role="status">${this.timesText()}</small>`}
        ${hint && blocks.length > 1 ? html`<small class="d-block">${t(hint)}</small>` : nothing}
        ${faultText(this.form.error('block'))}
      </div>`
  }
}
