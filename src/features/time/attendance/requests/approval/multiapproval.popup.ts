/*
 * Shows the days of one outdoor duty or work from home request and lets the approver tick those to
 * accept. Reading the request ticks all of them; the ticks are kept in the form by SubID, while
 * the approver's times are kept in ApprovedTimes. Approving splits the days by their ticks, and
 * both the day list and the time fields are redrawn from the same ticks.
 */
import { inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { noteSection } from '#features/approvals/approvalSheet'
import { dayFacts, shortDay } from '#features/approvals/card'
import { approve, reasonFor } from '#features/approvals/decide'
import { type ApprovalRecord, isOneOf } from '#features/approvals/record'
import { RequestPopup, required } from '#features/approvals/requestPopup'
import { tell } from '#frame/popups'
import { html, nothing, t } from '#frame/view'
import { facts } from '#ui/facts'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { Form } from '#ui/form'
import { duration, timeSpan } from '../../times'
import { isShort } from '../away'
import { type DatesDecision, getOutdoordata, type OutdoorEntry } from './approval.server'
import { ApprovedTimes } from './approvedTimes'

const { messageTitle } = textMessages

/**
 * join() puts commas between the ids: 11 and 12 give "11,12", and an empty list gives "".
 */
const idsOf = (entries: OutdoorEntry[]) => entries.map(({ SubID }) => SubID).join()

/** Outdoor duty or work from home: the approver accepts some of its days or all, and may change the times. */
export default class MultiApproval extends RequestPopup<OutdoorEntry[]> {
  protected override readonly screen = ['multiapproval', 'edit_multiOD_popup'] as const
  protected override readonly missing = t('n/a')
  /** Whether each day is accepted, by its id. */
  private form = new Form<Record<string, boolean>>(this, {})
  private times = new ApprovedTimes(this)

  protected get heading() {
    return isOneOf(this.record.subModuleCode, 'wfh') ? 'Work from home' : 'Outdoor duty'
  }

  protected async read(record: ApprovalRecord) {
    const entries = await getOutdoordata(record)
    // body() reads the first entry without a check, so an empty list must not get past this line.
    required(entries[0])
    this.form.reset(Object.fromEntries(entries.map(({ SubID }) => [SubID, true])))
    return entries
  }

  /**
   * An arrow function, so that it keeps its `this` when handed to filter(). An id that the form
   * doesn't hold counts as not accepted.
   */
  private isAccepted = ({ SubID }: OutdoorEntry) => !!this.form.values[SubID]

  protected override async approve(entries: OutdoorEntry[]) {
    const accepted = entries.filter(this.isAccepted)
    const refused = entries.filter(entry => !this.isAccepted(entry))
    // Clearing all ticks is not taken as a refusal of the request: the approver is told, and
    // nothing is sent.
    if (!accepted.length) {
      await tell('Please select at least one transaction to approve.', messageTitle.alert)
      return false
    }
    // With days 11, 12 and 13 and the tick of 12 cleared, ids is "11,13" and rid is "12". This is
    // sent only if a day was refused; a full acceptance goes without it.
    const parts: DatesDecision = { ids: idsOf(accepted), rid: idsOf(refused) }
    // This is the imported approve(), not this method. Refused days add their dates and a remark
    // label to the question, and the edited times are taken from the accepted days alone.
    return approve(this.record, {
      title: t('Are you sure you want to confirm the request?'),
      ...(refused.length && {
        message: `${t('Not accepted')}: ${refused.map(({ Date }) => shortDay(Date)).join(', ')}`,
        remarkLabel: reasonFor(this.record),
      }),
      edits: {
        ...this.times.edits(accepted),
        ...(refused.length && { XMLVariable1: JSON.stringify(parts) }),
      },
    })
  }

  protected body(entries: OutdoorEntry[]) {
    // The first and last entries stand for the whole period. Nothing here sorts them, so the dates
    // shown depend on the order in which the entries arrive.
    const [first] = entries
    return html`
      ${facts({
        'Applied for': first!.OutdoorType,
        Reason: t(first!.Reason),
        ...dayFacts(first!.Date, entries.at(-1)!.Date),
      })}
      ${noteSection(t('Remark'), this.record.remarks)}
      ${fold(
        t('Days to accept'),
        entries.map(entry => this.day(entry)),
      )}
      ${this.times.show(entries.filter(this.isAccepted), {
        isReadonly: !this.isOpen,
        // Those of a short leave are the hours away, not those at work.
        ...(isShort(first!.OutdoorType) && { labels: [t('Away from'), t('Away until')] }),
      })}
      ${
        entries.length > 1 && this.isOpen
          ? html`<p class="text-body-secondary small">${t('The time that you enter applies to every accepted day.')}</p>`
          : nothing
      }`
  }

  /** A day with the times that the approval gives it. */
  private day(entry: OutdoorEntry) {
    const { SubID, Date, Remarks } = entry
    const isOn = this.isAccepted(entry)
    // A day without a tick shows the times it was requested with, since the approver's times apply
    // to accepted days only.
    const { InTime, OutTime } = isOn ? this.times.of(entry) : entry
    const hours = InTime && OutTime && `${duration(InTime, OutTime)} ${t('hours')}`
    return tick({
      label: html`<span class="py-1">
        <b class="d-block">${shortDay(Date)}</b>
        <small class="d-block">${inOneLine(timeSpan(InTime, OutTime), hours)}</small>
        <small class="d-block">${Remarks}</small>
      </span>`,
      isDisabled: !this.isOpen,
      ...this.form.bind(SubID),
      isOn,
    })
  }
}
