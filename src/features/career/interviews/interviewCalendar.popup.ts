/*
 * Lets the user pick a day from a month calendar that marks the days with interviews. Turning to
 * another month changes the month state, and the days of that month are then asked of the caller
 * through daysOf.
 */
import { type Day, today } from '#base/days'
import { html, state, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { monthCalendar } from '#ui/monthCalendar'
import { sheet } from '#ui/sheet'
import { failedLine } from '#ui/states'

interface Options {
  chosen?: Day
  /** The days of a month, YYYY-MM, that have interviews. */
  daysOf: (month: string) => Promise<Day[]>
}

/** Gives the day that the user picks. */
export default class InterviewCalendar extends View<Options, Day> {
  @state() private month = today().slice(0, 7)

  /**
   * Until the days arrive there is no value, and the Map below is built empty: the calendar can be
   * used at once, just without marks.
   */
  private days = new Following(
    this,
    () => this.month,
    month => this.options.daysOf(month),
  )

  override render() {
    const { chosen } = this.options
    const mark = { status: 'schedule', text: t('Interviews') } as const
    return sheet(this, {
      title: t('Choose a day'),
      body: html`
        ${failedLine(this.days, t('The days with interviews did not load'))}
        ${monthCalendar({
          month: this.month,
          days: new Map(this.days.value?.map(day => [day, mark])),
          chosen: chosen ? [chosen] : [],
          onTap: day => this.close(day),
          onMonth: month => {
            this.month = month
          },
        })}
        <div class="legend"><span><i data-day="schedule"></i>${mark.text}</span></div>`,
    })
  }
}
