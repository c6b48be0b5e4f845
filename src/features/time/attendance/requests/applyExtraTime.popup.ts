import { getDateTime } from '#frame/dates'
import { textMessages } from '#frame/texts'
import { html, nothing, state, t, View } from '#frame/view'
import { Approvers } from '#ui/approvers'
import { field, select } from '#ui/field'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { applyExtraTime, type ExtraTimeRow, getExtraTimeData } from './requests.server'
import { isTaken, refuseForm, requestIsIn } from './sendRequest'

declare global {
  interface Popups {
    applyExtraTime: ApplyExtraTime
  }
}

const { messageTitle, messageSubject } = textMessages

const dayName = (date: string) => getDateTime(date, { date: true, month: true }).date

export default class ApplyExtraTime extends View<{ selectedDate?: string }, boolean> {
  @state() private date = ''
  @state() private time = ''
  @state() private remark = ''
  private approvers = new Approvers(this)

  private rows = new Fetched(this, async () => {
    const { data } = await getExtraTimeData()
    this.choose(data, this.options.selectedDate ?? data[0]?.Date ?? '')
    return data
  })

  override init() {
    this.approvers.ask({ module: 'TNA', subModule: 'ExtraTime' })
  }

  private choose(rows: ExtraTimeRow[], date: string) {
    const row = rows.find(({ Date }) => Date === date)
    this.date = row ? date : ''
    this.time = row?.TotalRoundTime ?? ''
  }

  private get row() {
    return this.rows.value?.find(({ Date }) => Date === this.date)
  }

  private get fault() {
    const { row, time } = this
    if (!row) return 'Please select a date.'
    if (!time || time < row.MinTime || time > row.MaxTime)
      return `${t('Extra time can be applied between')} ${row.MinTime} ${t('and')} ${row.MaxTime}`
    return !this.remark.trim() && 'Enter valid remark value'
  }

  private apply = async () => {
    if (refuseForm(this.fault)) return
    const { Date, TrackId } = this.row!
    const application = { Date, TrackId, EditETRoundTime: this.time, EmpRemarks: this.remark.trim() }
    const body = this.approvers.insertApproverSelectionData(application, 'ApproverLevel')
    if (!isTaken(await applyExtraTime(body), messageSubject.extraTimeFail)) return
    await requestIsIn(this, t(messageSubject.extraTimeSuccess), messageTitle.alert)
  }

  override render() {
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
    const { row } = this
    return html`
      ${
        this.options.selectedDate && !row
          ? html`<p class="box bg-warning-subtle text-warning-emphasis">
              ${t('There is no extra time on')} ${dayName(this.options.selectedDate)}.
            </p>`
          : nothing
      }
      ${select({
        id: 'extraTimeDate',
        label: t('Date'),
        value: this.date,
        empty: this.date ? undefined : t('Select'),
        choices: rows.map(({ Date, TotalRoundTime }) => ({
          value: Date,
          label: `${dayName(Date)}, ${TotalRoundTime}`,
        })),
        onChange: date => this.choose(rows, date),
      })}
      ${
        row
          ? html`<dl class="facts">
              <div><dt>${row.Shift}</dt><dd>${row.ShiftInTime} – ${row.ShiftOutTime}</dd></div>
              <div><dt>${t('Actual')}</dt><dd>${row.ActualIn} – ${row.ActualOut}</dd></div>
              <div><dt>${t('Before and after')}</dt><dd>${row.PreTime} + ${row.PostTime}</dd></div>
            </dl>`
          : nothing
      }
      ${field({
        id: 'extraTime',
        label: t('Extra time'),
        type: 'time',
        value: this.time,
        min: row?.MinTime,
        max: row?.MaxTime,
        onChange: time => {
          this.time = time
        },
      })}
      ${field({
        id: 'extraTimeRemark',
        label: t('Remark'),
        type: 'textarea',
        value: this.remark,
        onInput: remark => {
          this.remark = remark
        },
      })}
      ${this.approvers.show()}`
  }
}
