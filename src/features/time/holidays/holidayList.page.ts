import { readDate } from '#frame/dates'
import { alert } from '#frame/popups'
import { view } from '#frame/slot'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { now } from '#server/clock'
import { track } from '#session/analytics'
import { select } from '#ui/field'
import { Fetched } from '#ui/states'
import { getHolidayAttributes, getHolidayList, getLeaveYears, type Holiday } from './holidays.server'

declare global {
  interface Pages {
    holidayList: HolidayList
  }
}

const day = new Intl.DateTimeFormat('en-GB', { weekday: 'long', day: 'numeric', month: 'long' })

export default class HolidayList extends View {
  @state() private year = ''
  @state() private attribute = ''

  private choices = new Fetched(this, async () => {
    const [years, attributes] = await Promise.all([getLeaveYears(), getHolidayAttributes()])
    const thisYear = String(new Date(now()).getFullYear())
    this.year = years.data.find(({ displayYear }) => displayYear === thisYear)?.displayYear ?? ''
    this.attribute = attributes.data.find(({ isOwn }) => isOwn)?.value ?? ''
    if (this.year) this.holidays.load()
    return { years: years.data, attributes: attributes.data }
  })

  private holidays = new Fetched<Holiday[]>(this, async () =>
    this.year || this.attribute
      ? (await getHolidayList(this.year ? { year: this.year } : { attribute: this.attribute })).data
      : [],
  )

  override init() {
    track('holidayList', 'holiday_list', 'Mobile')
  }

  private choose(year: string, attribute: string) {
    if (year && Number.isNaN(Number(year))) {
      const { messageTitle, messages } = textMessages
      return alert({ title: t(messageTitle.sorry), message: t(messages.vaildDate) })
    }
    this.year = year
    this.attribute = attribute
    this.holidays.load()
  }

  override render() {
    return html`
      <main class="app-main">
        ${view('attendanceNavigationView')}
        ${this.choices.show(
          ({ years, attributes }) => html`
            <div class="form mb-3">
              <div class="row">
                <div class="col-6">
                  ${select({
                    id: 'holidayListYear',
                    label: t('Year'),
                    value: this.year,
                    empty: this.year ? undefined : t('Choose a year'),
                    choices: years.map(({ displayYear }) => ({ value: displayYear, label: displayYear })),
                    onChange: year => this.choose(year, this.attribute),
                  })}
                </div>
                <div class="col-6">
                  ${select({
                    id: 'attributeType',
                    label: t('Workplace'),
                    value: this.attribute,
                    choices: attributes.map(({ value, html }) => ({ value, label: html })),
                    onChange: attribute => this.choose('', attribute),
                  })}
                </div>
              </div>
            </div>
            ${this.holidays.show(holidays => this.list(holidays), {
              empty: { icon: html`<i class="bi bi-calendar-heart"></i>`, title: t('No holidays to show') },
            })}`,
        )}
      </main>`
  }

  private list(holidays: Holiday[]) {
    return html`
      <ul class="list-group">
        ${holidays.map(({ holidayDate, holidayName, isOptional }) => {
          const date = readDate(holidayDate)
          return html`<li class="list-group-item">
            <span class="icon" aria-hidden="true">${date.getDate()}</span>
            <span><b>${holidayName}</b><small>${day.format(date)}</small></span>
            ${isOptional ? html`<span class="badge bg-warning-subtle text-warning-emphasis">${t('Optional')}</span>` : nothing}
          </li>`
        })}
      </ul>`
  }
}
