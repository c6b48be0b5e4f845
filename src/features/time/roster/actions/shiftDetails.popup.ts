/*
 * Shows the in and out times of a shift, both handed over in the options, and below them the run
 * of shifts in a roster pattern, which the view fetches itself. It borrows `patternPlan` for the
 * codes and blocks alone and never uses its `step`, so nothing is changed from here.
 */
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { toldTime } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import type { RosterShift } from '../roster.server'
import { getRosterPatterns, type Pattern, type ShiftTimes } from './actions.server'
import { noPatterns, patternPlan } from './plans'

/**
 * A missing or empty time is passed on as it is, without being formatted.
 */
const timeText = (clock?: string) => clock && toldTime(clock)

/** A shift's times, and the patterns to read. */
export default class ShiftDetails extends View<{ shift: RosterShift; times: ShiftTimes }> {
  @state() private pattern = ''
  private patterns = new Fetched(this, async () => (await getRosterPatterns()) ?? [])

  override render() {
    const { shift, times } = this.options
    return sheet(this, {
      title: t('Shift details'),
      body: html`<div class="form">
        ${facts({ Shift: shift.ShiftName, In: timeText(times.InTime), Out: timeText(times.OutTime) })}
        ${this.patterns.show(patterns => this.cycle(patterns))}
      </div>`,
    })
  }

  private cycle(all: Pattern[]) {
    const { patterns = [], blocksOf } = patternPlan(all)
    // Until the user selects one, `pattern` is empty and the first code is shown; an empty list
    // leaves `code` undefined and brings the message below.
    const code = this.pattern || patterns[0]
    if (!code) return html`<p class="box py-2">${t(noPatterns)}</p>`
    return html`
      ${select({
        id: 'patternListSelection',
        label: t('Pattern'),
        value: code,
        choices: patterns.map(value => ({ value, label: value })),
        onChange: other => {
          this.pattern = other
        },
      })}
      <div class="roster-choices">${blocksOf(code).map(({ label }) => html`<span class="chip">${label}</span>`)}</div>`
  }
}
