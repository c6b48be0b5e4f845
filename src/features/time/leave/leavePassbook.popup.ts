/*
 * Shows a sheet with the movements of a leave type over a stretch of days, grouped by year, month
 * or day. The whole question to the server sits in one state object, which the type choice, the
 * two dates and the grouping chips all replace through the same method. The list of entries is
 * tied to that object by a getter, while the leave types for the choice are fetched apart from it.
 * The type passed in the options is put into the question before the base class connects the view.
 */
import { isDay, today } from '#base/days'
import { sessionVars } from '#base/vars'
import { logEvent } from '#device/analytics'
import { leaveTypes } from '#features/time/attendance/store'
import { html, state, t, View } from '#frame/view'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { field } from '#ui/field'
import { Following } from '#ui/following'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { chips } from '#ui/tabs'
import { daysText, monthInWords, movesText } from './days'
import {
  type Frequency,
  leavePassbookdata,
  type PassbookEntry,
  type PassbookQuestion,
} from './records.server'

/**
 * The keys serve as the chips too, in this order, and as their labels before translation. The
 * `Record` type demands an entry for every `Frequency`.
 */
const names: Record<Frequency, (day: string) => string> = {
  // An entry carries the day its period begins with, so 2024-01-01 is shown as 2024.
  Year: day => day.slice(0, 4),
  Month: monthInWords,
  Day: dayText,
}

/** What came to a leave type and went from it in a time, by year, month or day. */
export default class LeavePassbook extends View<{ leaveType?: string }> {
  /**
   * Starts with the whole current year: on any day of 2024 that is 2024-01-01 to 2024-12-31, as
   * one yearly group.
   */
  @state() private asked: PassbookQuestion = {
    leaveSubTypeID: '',
    fromDate: `${today().slice(0, 4)}-01-01`,
    toDate: `${today().slice(0, 4)}-12-31`,
    frequency: 'Year',
  }

  private types = new Fetched(this, leaveTypes)

  /**
   * The question is passed as a function because `asked` is replaced at each change; the object
   * itself would stay the first one.
   */
  private entries = new Following(this, () => this.asked, leavePassbookdata)

  override connectedCallback() {
    // The option holds the id that the choices call `applyFor`, not a type's label. Without it the
    // question keeps the empty id, which stands for all types. It is set before the base class
    // connects, so that what starts there already finds it.
    this.asked.leaveSubTypeID = this.options.leaveType ?? ''
    super.connectedCallback()
  }

  override init() {
    logEvent(sessionVars.currentPage ?? '', 'Leave_passbook_popup', 'Mobile')
  }

  private change(changed: Partial<PassbookQuestion>) {
    this.asked = { ...this.asked, ...changed }
  }

  private dateField(id: string, label: string, name: 'fromDate' | 'toDate') {
    return field({
      id,
      label,
      type: 'date',
      value: this.asked[name],
      // Text that is no day is ignored and the former date stays in the question. A valid date
      // also switches the grouping to days, whatever chip was chosen before.
      onChange: date => {
        if (isDay(date)) this.change({ [name]: date, frequency: 'Day' })
      },
    })
  }

  override render() {
    // The "Select" entry is offered only while no type is chosen. A type that can't be applied for
    // is disabled, except the one being asked about, so a passbook opened for such a type can
    // still show it as the chosen one.
    const { leaveSubTypeID, frequency } = this.asked
    return sheet(this, {
      title: t('Leave passbook'),
      body: html`
        <div class="form">
          ${this.types.show(types =>
            select({
              id: 'passbookLeaveType',
              label: t('Leave type'),
              value: leaveSubTypeID,
              empty: leaveSubTypeID ? undefined : t('Select'),
              choices: types.map(({ applyFor, leaveType, applyable }) => ({
                value: applyFor,
                label: leaveType,
                isDisabled: applyable !== 'Apply' && applyFor !== leaveSubTypeID,
              })),
              onChange: leaveSubTypeID => this.change({ leaveSubTypeID }),
            }),
          )}
          <div class="row">
            <div class="col-6">${this.dateField('passbookStart', t('From'), 'fromDate')}</div>
            <div class="col-6">${this.dateField('passbookEnd', t('To'), 'toDate')}</div>
          </div>
          ${chips({
            label: t('Grouped by'),
            value: frequency,
            choices: (Object.keys(names) as Frequency[]).map(one => ({ value: one, label: t(one) })),
            onChange: one => this.change({ frequency: one }),
          })}
        </div>
        ${this.entries.show(
          entries => html`<ul class="list-group">${entries.map(entry => this.row(entry))}</ul>`,
          {
            empty: { title: t('Nothing in this time') },
          },
        )}`,
    })
  }

  private row({ date, leaveType, credited, taken, balance }: PassbookEntry) {
    return html`
      <li class="list-group-item">
        <span
          ><b>${names[this.asked.frequency](date)}</b
          ><small>${[leaveType, movesText(credited, taken)].filter(Boolean).join(': ')}</small></span
        >
        <b>${daysText(balance)}</b>
      </li>`
  }
}
