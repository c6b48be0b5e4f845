import { textMessages } from '#base/texts'
import { html, state, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { checkReadable } from '#ui/form'
import { peopleText } from './parts'
import { meaningOf, type Replaces, type Sheet } from './sheet'
import type { Mark, SheetRow } from './sheet.server'

declare global {
  interface Popups {
    markAttendancePopup: MarkAttendancePopup
  }
}

interface Options extends Replaces {
  sheet: Sheet
  people: SheetRow[]
  status: string
}

/** Asks whether people get a status, on the day on show and on others; gives the marks to send. */
export default class MarkAttendancePopup extends View<Options, Mark[]> {
  override className = 'modal show d-block'
  @state() private weekoff = false
  @state() private dates: string[] = []
  @state() private isWrongDay = false

  override connectedCallback() {
    super.connectedCallback()
    this.weekoff = this.options.weekoff
    this.dates = [this.options.sheet.date]
  }

  private get marks(): Mark[] {
    const { sheet, people, status, leave } = this.options
    const { weekoff } = this
    return this.dates.map(date => ({
      date,
      employeeCodes: people
        .filter(row => sheet.canMark(row, { weekoff, leave }, date))
        .map(({ Emp_Code }) => Emp_Code),
      status,
      weekoff,
      leave,
    }))
  }

  private addTime(date: string) {
    this.isWrongDay = !this.options.sheet.isOpen(date)
    if (!this.isWrongDay) this.dates = [...new Set([...this.dates, date])].sort()
  }

  override render() {
    const { sheet, status } = this.options
    const { marks } = this
    const asked = marks.filter(({ employeeCodes }) => employeeCodes.length)
    const title = `${t('Mark as')} ${meaningOf(sheet.legend.value!, status).label}?`
    this.ariaLabel = title
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body">
            <h2>${title}</h2>
            <div class="mt-3">
              ${facts(marks.map(({ date, employeeCodes }) => [dayInWords(date), peopleText(employeeCodes.length)]))}
            </div>
            <div class="form mt-3">
              ${field({
                id: 'add_date_h',
                label: t('Add another day'),
                type: 'date',
                value: '',
                min: sheet.lock.value?.first,
                max: sheet.lock.value?.last,
                error: this.isWrongDay ? t(textMessages.messageSubject.cantMarkAttendence) : undefined,
                onChange: date => date && this.addTime(date),
              })}
              ${tick({
                label: t('Weekly offs too'),
                isOn: this.weekoff,
                onChange: isOn => {
                  this.weekoff = isOn
                },
              })}
            </div>
          </div>
          <div class="modal-footer">
            <button class="btn btn-light" @click=${() => this.close()}>${t('Cancel')}</button>
            <button class="btn btn-primary" ?disabled=${!asked.length} @click=${() => checkReadable(this) && this.close(asked)}>
              ${t('Mark')}
            </button>
          </div>
        </div>
      </div>`
  }
}
