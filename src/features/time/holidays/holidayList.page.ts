/*
 * Shows a list of holidays, asked for either by year or by workplace. Both selects write to one
 * state, and choosing in one clears the other, so that a single question is open at a time. Until
 * the user chooses, the present year is taken from the years that the server lists, so the
 * holidays wait for that answer. The workplaces load on their own, and their failure leaves the
 * list by year intact.
 */
import { formatDate, readDate } from '#base/dates'
import { today } from '#base/days'
import { textMessages } from '#base/texts'
import { trackView } from '#device/analytics'
import { attendanceNavigationView } from '#features/time/attendance/navigation'
import { homeAddress } from '#frame/pages'
import { tell } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { getHolidayAttributes, getHolidayList, getLeaveYears, type Holiday } from './holidays.server'

export default class HolidayList extends View {
  /** The year and the workplace that the user chose; a list is asked for by one of them. */
  @state() private chosen: { year?: string; attribute?: string } = {}

  private years = new Fetched(this, getLeaveYears)
  private workplaces = new Fetched(this, getHolidayAttributes)

  /**
   * A year goes before a workplace. With neither, as while the years load, this gives no question.
   */
  private holidays = new Following(
    this,
    () => (this.year ? { year: this.year } : this.chosen.attribute && { attribute: this.chosen.attribute }),
    getHolidayList,
  )

  override init() {
    trackView('holiday_list', 'holidayList')
  }

  /**
   * Choosing a workplace sets the year to '', which ?? lets stand. With || the present year would
   * come back here and win over the workplace in the question above.
   */
  private get year() {
    const thisYear = Number(today().slice(0, 4))
    // The years are texts, so they are compared as numbers; a text such as 2025-26 becomes NaN and
    // never matches.
    const listed = this.years.value?.find(({ displayYear }) => Number(displayYear) === thisYear)
    return this.chosen.year ?? listed?.displayYear ?? ''
  }

  /**
   * Replacing the whole choice drops the workplace too, and its select falls back to the user's
   * own.
   */
  private chooseYear(year: string) {
    const { messageTitle, messages } = textMessages
    if (Number.isNaN(Number(year))) tell(messages.vaildDate, messageTitle.sorry)
    else this.chosen = { year }
    // A refused year changes no state, so the redraw has to be asked for here.
    this.requestUpdate()
  }

  override render() {
    const { years, workplaces, year } = this
    const own = workplaces.value?.find(({ isOwn }) => isOwn)
    // Left out below when the years failed: without a year nothing may have been asked, and "No
    // holidays to show" would then be a false answer.
    const empty = { icon: html`<i class="bi bi-calendar-heart"></i>`, title: t('No holidays to show') }
    // The loading rows stand in while the years are on their way, unless a workplace is chosen,
    // since that question needs no year.
    return html`
      <main class="app-main">
        ${homeAddress() === 'pensionerDashboard' ? nothing : attendanceNavigationView()}
        <div class="form mb-3">
          <div class="row">
            <div class="col-6">
              ${select({
                id: 'holidayListYear',
                label: t('Year'),
                value: year,
                empty: year ? undefined : t('Choose a year'),
                choices: (years.value ?? []).map(({ displayYear }) => ({
                  value: displayYear,
                  label: displayYear,
                })),
                onChange: year => this.chooseYear(year),
              })}
            </div>
            <div class="col-6">
              ${select({
                id: 'attributeType',
                label: t('Workplace'),
                value: this.chosen.attribute ?? own?.value,
                // The servers didn't say which workplace is the user's.
                empty: own ? undefined : t('Your own'),
                choices: (workplaces.value ?? []).map(({ value, html }) => ({ value, label: html })),
                isDisabled: !workplaces.value?.length,
                onChange: attribute => {
                  this.chosen = attribute ? { year: '', attribute } : {}
                },
              })}
            </div>
          </div>
          ${failedLine(years, t('The years did not load'))}
          ${failedLine(workplaces, t('The workplaces did not load'))}
        </div>
        ${
          years.isLoading && !this.chosen.attribute
            ? loadingRows()
            : this.holidays.show(holidays => this.list(holidays), years.error ? {} : { empty })
        }
      </main>`
  }

  private list(holidays: Holiday[]) {
    // The hint needs at least one optional holiday in the list, and isn't given to those whose
    // home is the pensioner dashboard.
    const mayChoose = homeAddress() !== 'pensionerDashboard' && holidays.some(({ isOptional }) => isOptional)
    return html`
      ${mayChoose ? html`<p>${t('To take an optional holiday, apply for leave on that day.')}</p>` : nothing}
      <ul class="list-group">
        ${holidays.map(({ holidayDate, holidayName, isOptional }) => {
          const date = readDate(holidayDate)
          return html`<li class="list-group-item">
            <span class="icon" aria-hidden="true">${date.getDate()}</span>
            <span><b>${holidayName || t('Holiday')}</b><small>${formatDate(date, { weekday: 'long', day: 'numeric', month: 'long' })}</small></span>
            ${isOptional ? badge('warning', 'Optional') : nothing}
          </li>`
        })}
      </ul>`
  }
}
