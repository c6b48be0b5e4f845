/*
 * Lets the approver accept some or all days of an outdoor duty or work-from-home request, with one
 * pair of times for the whole request. `read` loads the days and starts `times` from the first of
 * them. The ticks in `body` fill `refused`, and `approve` splits the days by it, insists on at
 * least one accepted day and sends the split together with any changed times.
 */
import { alert } from '#frame/popups'
import { textMessages } from '#frame/texts'
import { html, state, t } from '#frame/view'
import { tick } from '#ui/field'
import { fold } from '#ui/fold'
import { facts, note } from '../approvalSheet'
import { dayFacts, shortDay } from '../card'
import { approve } from '../decide'
import { type ApprovalRecord, isOneOf } from '../record'
import { firstOf, RequestPopup } from '../requestPopup'
import { ApprovedTimes } from './approvedTimes'
import { type DatesDecision, getOutdoordata, type OutdoorEntry } from './details.server'

declare global {
  interface Popups {
    multiapproval: MultiApproval
  }
}

const { messageTitle } = textMessages

/**
 * `join()` puts commas between the ids: '11' and '13' become '11,13', and an empty list becomes
 * ''.
 */
const idsOf = (entries: OutdoorEntry[]) => entries.map(({ SubID }) => SubID).join()

/** Outdoor duty or work from home: the approver accepts some of its days or all, and may change the times. */
export default class MultiApproval extends RequestPopup<OutdoorEntry[]> {
  protected override readonly screen = ['multiapproval', 'edit_multiOD_popup'] as const
  /**
   * Holds the `SubID`s of unticked days, so every day starts accepted. The ticks replace the array
   * instead of changing it, because state notices an assignment but not a change inside the array.
   */
  @state() private refused: string[] = []
  private times = new ApprovedTimes(this)

  protected get heading() {
    return isOneOf(this.record.subModuleCode, 'wfh') ? 'Work from home' : 'Outdoor duty'
  }

  protected async read(record: ApprovalRecord) {
    const entries = (await getOutdoordata(record)) ?? []
    // Only the first day's times are taken as the starting point, even where later days have
    // others.
    const { InTime, OutTime } = firstOf(entries)
    this.times.start(InTime, OutTime)
    return entries
  }

  protected override async approve(entries: OutdoorEntry[]) {
    const isRefused = ({ SubID }: OutdoorEntry) => this.refused.includes(SubID)
    const accepted = entries.filter(entry => !isRefused(entry))
    const refused = entries.filter(isRefused)
    // With all days refused there is nothing to approve, so the approver is told and no decision
    // is sent.
    if (!accepted.length) {
      await alert({
        title: t(messageTitle.alert),
        message: t('Please select at least one transaction to approve.'),
      })
      return false
    }
    const parts: DatesDecision = { ids: idsOf(accepted), rid: idsOf(refused) }
    // `XMLVariable1` goes along only if a day is refused; otherwise the spread of 0 adds nothing.
    // Of the days 11, 12 and 13 with 12 unticked, it is `{"ids":"11,13","rid":"12"}`.
    return approve(this.record, {
      title: t('Are you sure you want to confirm the request?'),
      edits: { ...this.times.edits, ...(refused.length && { XMLVariable1: JSON.stringify(parts) }) },
    })
  }

  protected body(entries: OutdoorEntry[]) {
    // Relies on `entries` having at least one day, since the first and last are read without a
    // check. The period shown runs from the first to the last in the order received; nothing sorts
    // them here.
    const [first] = entries
    return html`
      ${facts({ 'Applied for': first!.OutdoorType, ...dayFacts(first!.Date, entries.at(-1)!.Date) })}
      ${note(t('Remark'), this.record.remarks)}
      ${this.times.show()}
      ${fold(
        t('Days to accept'),
        entries.map(({ SubID, Date, Remarks }) =>
          tick({
            label: [shortDay(Date), Remarks].filter(Boolean).join(': '),
            isOn: !this.refused.includes(SubID),
            onChange: isAccepted => {
              this.refused = isAccepted ? this.refused.filter(id => id !== SubID) : [...this.refused, SubID]
            },
          }),
        ),
      )}`
  }
}
