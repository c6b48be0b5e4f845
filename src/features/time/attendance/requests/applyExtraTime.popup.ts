/*
 * Lets an employee apply for extra time on a day for which the server offers it. The rows are
 * fetched first, and one is settled by the user's choice, by the day the popup was opened for, or
 * by being the only one. Row and time are worked out by getters on top of the form, which holds
 * just what the user has changed. The check, the fields and the sending all read these getters, so
 * a suggested value is treated like a typed one.
 */
import { inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { html, nothing, t, View } from '#frame/view'
import { Approvers } from '#ui/approvers'
import { select } from '#ui/choices'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { type Faults, Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { lengthTyping, outsideShift, timeSpan } from '../times'
import { applyExtraTime, type ExtraTimeRow, getExtraTimeData } from './requests.server'
import { requestIsIn } from './sendRequest'

const { messageTitle, messageSubject } = textMessages

/** A day may have several, as that of each shift. */
const keyOf = ({ Date, TrackId }: ExtraTimeRow) => `${Date} ${TrackId}`

export default class ApplyExtraTime extends View<{ selectedDate?: string }, boolean> {
  /**
   * These name the kind of request whose approvers are wanted; the choice made there is added to
   * the application on sending.
   */
  private approvers = new Approvers(this, () => ({ module: 'TNA', subModule: 'ExtraTime' }))
  private rows = new Fetched(this, getExtraTimeData)

  /** The row, by its key, and the time are the user's own once they are chosen. */
  private form = new Form<{ row?: string; time?: string; remark: string }>(
    this,
    { remark: '' },
    ({ remark }): Faults<object> => {
      // Taken from the getters and not from the form's values, where a preset row or time would be
      // missing and wrongly faulted.
      const { row, time } = this
      return {
        row: !row && 'Please select a date.',
        time:
          row &&
          (time
            ? (time < row.MinTime || time > row.MaxTime) &&
              t('Extra time can be applied between {minTime} and {maxTime}', {
                minTime: row.MinTime,
                maxTime: row.MaxTime,
              })
            : 'Please enter the extra time.'),
        remark: !remark.trim() && 'Enter valid remark value',
      }
    },
  )

  private get row() {
    const rows = this.rows.value ?? []
    const { selectedDate } = this.options
    const { row } = this.form.values
    // A choice once made wins, even over the day the popup was opened for. Of several rows on that
    // day the first is taken until the user picks another, and a lone row needs no choosing.
    if (row !== undefined) return rows.find(one => keyOf(one) === row)
    if (selectedDate) return rows.find(({ Date }) => Date === selectedDate)
    return rows.length === 1 ? rows[0] : undefined
  }

  private get time() {
    // With ?? a time the user has emptied stays '' and is faulted as missing, while undefined
    // falls back to the length the server gave for the row.
    return this.form.values.time ?? this.row?.TotalRoundTime ?? ''
  }

  /**
   * An arrow function, because it is handed over as onSubmit and must keep its this.
   */
  private apply = async () => {
    await this.form.send(({ remark }) => {
      // The ! rests on the form's check, which faults a missing row.
      const { Date, TrackId } = this.row!
      const application = { Date, TrackId, EditETRoundTime: this.time, EmpRemarks: remark.trim() }
      return applyExtraTime(this.approvers.insertApproverSelectionData(application, 'ApproverLevel'))
    })
    await requestIsIn(this, t(messageSubject.extraTimeSuccess), { title: messageTitle.alert })
  }

  override render() {
    // Without rows, while loading as well as when there are none, the sheet has no submit button.
    const hasRows = !!this.rows.value?.length
    return sheet(this, {
      title: t('Extra time'),
      body: html`
        ${this.rows.show(rows => this.fields(rows), {
          empty: {
            icon: html`<i class="bi bi-hourglass-split"></i>`,
            title: t('No extra time to apply for'),
            text: t('Days on which you worked longer than your shift appear here.'),
          },
        })}`,
      foot: hasRows ? html`<button class="btn btn-primary w-100">${t('Submit request')}</button>` : undefined,
      onSubmit: this.apply,
    })
  }

  private fields(rows: ExtraTimeRow[]) {
    // May be undefined although rows exist: when the requested day has none, a warning says so and
    // the list starts at "Select". Changing from one row to another drops the typed time, so the
    // new row's own length is suggested; a time typed before any row was settled is kept.
    const { row } = this
    return html`
      ${
        this.options.selectedDate && !row
          ? html`<p class="box bg-warning-subtle text-warning-emphasis">
              ${t('There is no extra time on')} ${dayText(this.options.selectedDate)}.
            </p>`
          : nothing
      }
      ${select({
        label: t('Date'),
        ...this.form.bind('row', {
          // The length of another day.
          changed: () => row && this.form.set({ time: undefined }),
          shown: row && keyOf(row),
        }),
        empty: row ? undefined : t('Select'),
        choices: rows.map(one => ({
          value: keyOf(one),
          label: inOneLine(dayText(one.Date), one.TotalRoundTime && `${one.TotalRoundTime} ${t('hours')}`),
        })),
      })}
      ${
        row
          ? facts({
              [row.Shift || 'Shift']: timeSpan(row.ShiftInTime, row.ShiftOutTime),
              Actual: timeSpan(row.ActualIn, row.ActualOut),
              ...outsideShift(row.PreTime, row.PostTime),
            })
          : nothing
      }
      ${field({
        label: t('Extra time'),
        typing: lengthTyping,
        inputMode: 'numeric',
        ...this.form.bind('time', { shown: this.time }),
      })}
      ${field({ label: t('Remark'), type: 'textarea', ...this.form.bind('remark') })}
      ${this.approvers.show()}`
  }
}
