/*
 * Confirms a status for the people picked and lets the user add further days before it is sent.
 * `dates` and `weekoff` are the popup's own state, and `marks` derives from them, for each day,
 * who can get the status. `asked` leaves out the days on which nobody can, and `mark` passes the
 * rest to the opener's `send`. The popup closes with `true` only once the sending is through.
 */
import { textMessages } from '#base/texts'
import { askBeforeLoss } from '#frame/entered'
import { stays } from '#frame/unsent'
import { html, state, t, View } from '#frame/view'
import { dayInWords } from '#ui/dayStepper'
import { facts } from '#ui/facts'
import { field, tick } from '#ui/field'
import { sendAll } from '#ui/sending'
import { peopleText } from './parts'
import { type AttendanceSheet, meaningOf, type Replaces } from './sheet'
import type { AttendanceRow, AttendanceSheetMark } from './sheet.server'

interface Options extends Replaces {
  sheet: AttendanceSheet
  people: AttendanceRow[]
  status: string
  send: (marks: AttendanceSheetMark[]) => Promise<unknown>
}

/** Gives people a status, on the day on show and on others. */
export default class MarkAttendancePopup extends View<Options, true> {
  override className = 'modal show d-block'
  @state() private weekoff = false
  @state() private dates: string[] = []
  @state() private isWrongDay = false

  override connectedCallback() {
    // Copied because the tick in this popup may change it without touching the opener's form.
    // `leave` can't be changed here and is read straight from the options.
    this.weekoff = this.options.weekoff
    this.dates = [this.options.sheet.date]
    super.connectedCallback()
  }

  override init() {
    askBeforeLoss(this, this)
    stays<string[]>(this, 'days', {
      isEntered: true,
      // The day on show comes with the options anyway, so a draft is kept only when there are
      // others.
      get: () => (this.isUnsent ? this.dates : undefined),
      set: dates => {
        this.dates = dates
      },
    })
  }

  /** Days were added to the one on show. */
  get isUnsent() {
    // `dates` starts with one entry, the day on show, so a second one is the first thing that
    // could be lost.
    return this.dates.length > 1
  }

  letGo() {
    this.dates = [this.options.sheet.date]
  }

  private get marks(): AttendanceSheetMark[] {
    const { sheet, people, status, leave } = this.options
    const { weekoff } = this
    // Worked out anew on every reading. Each day has its own list, since somebody may be markable
    // on one day and not on another. Days with an empty list remain, so that the popup can show
    // that nobody is marked then.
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
    // A closed day is not added and puts an error at the field, which the next open day clears.
    this.isWrongDay = !this.options.sheet.isOpen(date)
    // The set swallows a day that was added before. Dates written YYYY-MM-DD sort as text in the
    // order of the calendar: 2024-05-03 and then 2024-05-01 end up with the 1st first.
    if (!this.isWrongDay) this.dates = [...new Set([...this.dates, date])].sort()
  }

  /** Those days on which somebody gets the status. */
  private get asked() {
    return this.marks.filter(({ employeeCodes }) => employeeCodes.length)
  }

  /** One may be the neighbour of who was meant. */
  private namesOf(codes: string[]) {
    // Without any codes this finds nobody, and the count of 0 is shown instead of a name.
    const only = this.options.people.find(({ Emp_Code }) => Emp_Code === codes[0])
    return codes.length === 1 && only ? only.EmpName : peopleText(codes.length)
  }

  private mark = async () => {
    // If the sending throws, the line below is not reached and the popup stays open with its days.
    await sendAll(this, () => this.options.send(this.asked))
    this.close(true)
  }

  override render() {
    const { sheet, status } = this.options
    const { marks } = this
    // Needs a legend that has already loaded; the popup does not wait for it.
    const title = `${t('Mark as')} ${meaningOf(sheet.legend.value!, status).label}?`
    this.ariaLabel = title
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content">
          <div class="modal-body">
            <h2>${title}</h2>
            <div class="mt-3">
              ${facts(marks.map(({ date, employeeCodes }) => [dayInWords(date), this.namesOf(employeeCodes)]))}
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
                label: t('Include weekly offs'),
                isOn: this.weekoff,
                onChange: isOn => {
                  this.weekoff = isOn
                },
              })}
            </div>
          </div>
          <div class="modal-footer">
            <button class="btn btn-light" @click=${() => this.close()}>${t('Cancel')}</button>
            <button class="btn btn-primary" ?disabled=${!this.asked.length} @click=${this.mark}>
              ${t('Mark')}
            </button>
          </div>
        </div>
      </div>`
  }
}
