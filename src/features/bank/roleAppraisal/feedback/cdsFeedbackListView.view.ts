/*
 * Shows the feedback records of one cycle, either the user's own or the team's. The cycles of the
 * chosen year are fetched first, and the list of records waits for them, because its question
 * needs a cycle's id. Choosing another cycle or status changes that question. A card opens the
 * popup for giving or reading, and the cycle which that returns decides what is shown next.
 */
import { showPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { asGiven } from '#server/read'
import { badge } from '#ui/badge'
import { select } from '#ui/choices'
import { Fetched, failedLine } from '#ui/states'
import { chips } from '#ui/tabs'
import { listCard } from '../../staffCards'
import type { AppraisalNarrowing } from '../filter/selectedFilter'
import { getFeedbackConfiguration } from '../roleAppraisal.server'
import { AppraisalList, holderHead, periodText } from '../roleList'
import { chosenYear, showEmpCDSActionsItems } from '../years'
import { type FeedbackRecord, getFeedbackList, type Progress } from './feedback.server'

/** Language files know these labels by their misspelling. */
const spelt = (label: string) => html`${t(label).replace('Feedabck', 'Feedback')}`

/** The feedback of one cycle: what the user was given, or has to give to the team. */
export default class CdsFeedbackList extends View<{ narrowing: AppraisalNarrowing; isTeam?: boolean }> {
  /**
   * Unset until the user picks a cycle or gives feedback for another one; until then the first
   * cycle counts.
   */
  @state() private chosenCycle?: string
  @state() private progress: Progress = 'all'
  private cycles = new Fetched(this, () => getFeedbackConfiguration(chosenYear()))
  private records = new AppraisalList(
    this,
    () => {
      // The question is false while the cycles load. Otherwise the records would be asked for with
      // the id 0, to which feedbackId falls back without cycles.
      const { narrowing, isTeam = false } = this.options
      return (
        !this.cycles.isLoading && {
          ...narrowing,
          isTeam,
          feedbackId: this.feedbackId,
          progress: this.progress,
        }
      )
    },
    getFeedbackList,
  )

  private get feedbackId() {
    // The choice is kept as a string, but ids are compared with === in open and in the popup. So
    // asGiven gets the list of ids along with the value. With the cycles 20261 and 20262 and no
    // choice, the result is 20261.
    const ids = (this.cycles.value ?? []).map(({ id }) => id)
    return asGiven(this.chosenCycle ?? ids[0] ?? 0, ids)
  }

  private async open(details: FeedbackRecord, isToGive: boolean) {
    const { feedbackId } = this
    const cycles = this.cycles.value ?? []
    // The popup gives undefined if nothing was submitted, and then the list stays as it is. Opened
    // for 20261 and given for 20262, it moves the selector to 20262.
    const given = await showPopup('feedbackAddViewPopup', { details, feedbackId, cycles, isToGive })
    // Another cycle's list is fetched by itself.
    if (given === feedbackId) await this.records.refresh()
    else if (given !== undefined) this.chosenCycle = String(given)
  }

  private cycleSelector() {
    const cycles = this.cycles.value
    // An empty list of cycles ends here as well as a failed one, so the selector never appears
    // without choices.
    if (!cycles?.length) return failedLine(this.cycles, t('The feedback cycles did not load'))
    return select({
      id: 'feedback_cycle_h',
      label: t('Feedback cycle'),
      value: this.feedbackId,
      choices: cycles.map(({ id, startDate, endDate }) => ({
        value: id,
        label: periodText(startDate, endDate),
      })),
      onChange: id => {
        this.chosenCycle = id
      },
    })
  }

  private progressChips() {
    return chips<Progress>({
      label: t('Status'),
      value: this.progress,
      choices: [
        { value: 'all', label: t('All') },
        { value: 'pending', label: t('Pending') },
        { value: 'submitted', label: t('Submitted') },
      ],
      onChange: progress => {
        this.progress = progress
      },
    })
  }

  private card = (details: FeedbackRecord) => {
    const { isSubmitted, isMyFeedback, pendingDays } = details
    // One's own feedback can only be read, as can submitted feedback. Where showEmpCDSActionsItems
    // is false, a pending record of the team also opens for reading.
    const isToGive = !isMyFeedback && !isSubmitted && showEmpCDSActionsItems()
    return listCard({
      ...holderHead(details, details.cdsRole),
      badges: [
        isSubmitted ? badge('success', 'Submitted') : badge('warning', 'Pending'),
        !isSubmitted &&
          pendingDays > 0 &&
          html`<small class="text-danger-emphasis">${t('Pending from {days} days', { days: pendingDays })}</small>`,
      ],
      values: {
        Role: details.cdsRole,
        Duration: periodText(details.startDate, details.endDate),
        'Role Type': details.roleType,
        Cohort: details.cohort,
        Level: details.level,
        Location: details.location,
      },
      actions: [[spelt(isToGive ? 'Submit Feedabck' : 'View Feedabck'), () => this.open(details, isToGive)]],
    })
  }

  override render() {
    return html`<div class="stack">
      ${this.cycleSelector()}
      <div>${this.options.isTeam ? this.progressChips() : nothing} ${this.records.cards(this.card)}</div>
    </div>`
  }
}
