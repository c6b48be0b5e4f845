/*
 * Lets a manager decide on the CIF rows that one team member has tagged to a role, and set an
 * earlier end for approved ones. The status lists are fetched first, because the default narrowing
 * is worked out from them; the rows follow, and their answer also brings the counts for the status
 * cards. Ticked rows that wait are approved or rejected together, after which the opener is told
 * and the rows are loaded again. While delimiting holds a row, render draws the end date form in
 * place of the list.
 */
import { textMessages } from '#base/texts'
import { alert, mayDiscard } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import { countCards } from '#ui/countCards'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { Form } from '#ui/form'
import { Selection } from '#ui/selection'
import { sheet } from '#ui/sheet'
import { Fetched, failedLine } from '#ui/states'
import { staying } from '#ui/staying'
import { toggled } from '#ui/toggled'
import { button, buttonRow, isConfirmed, submitButton } from '../../staffButtons'
import { getAllCDSFilter } from '../filter/filter.server'
import { roleSummary } from '../parts'
import { AppraisalList, periodText } from '../roleList'
import {
  type CifRow,
  delimitCIF,
  getEmpCIFDetailList,
  type MemberCif,
  managerCIFApproval,
  type TeamCifRole,
} from './cif.server'
import { cifDay, cifNumbers, cifRows, percentText, type RowControls, statusLooks } from './cifRows'
import { cifStatus, cifStatusOf, delimitFault, isCifWaiting, mayChangeCif } from './rules'

/**
 * Pairs each status with the field of the answer that counts it, in the order in which the cards
 * are shown.
 */
const counters = [
  ['waiting', 'toBeApprovedCount'],
  ['approved', 'approvedCount'],
  ['rejected', 'rejectedCount'],
  ['created', 'createdCount'],
] as const

/**
 * These are matched against the labels of the fetched status list, so they must be spelled exactly
 * as the labels there.
 */
const shownAtFirst = ['CIF Approved', 'CIF to be Approved']

interface Options {
  details: TeamCifRole
  /** A row was approved or rejected. */
  onDecided: () => void
}

/** The customers that a member of the team has tagged to one role, to approve, reject and delimit. */
export default class CdsCifApproveRejectPopup extends View<Options> {
  @state() private chosenStatuses: string[] = []
  @state() private counts?: MemberCif
  @staying @state() private delimiting?: CifRow
  private lists = new Fetched(this, () => getAllCDSFilter())
  private ticked = new Selection<CifRow>(this, ({ id }) => id)
  /**
   * The narrowing is false while the status lists load. Without that, the first request would go
   * out with no statuses, as the defaults are not known yet.
   */
  private rows = new AppraisalList(
    this,
    () => !this.lists.isLoading && this.statuses,
    async (statuses, page) => {
      const found = await getEmpCIFDetailList(this.options.details, statuses, page)
      // The counts come with the rows, so every page that is loaded renews the cards as well.
      this.counts = found
      return found.employeeDetailCIF
    },
  )
  /**
   * The end date is checked against the row being delimited; with no such row there is no fault to
   * report.
   */
  private delimitForm = new Form(this, { end: '' }, ({ end }) => ({
    end: this.delimiting && delimitFault(end, this.delimiting),
  }))

  private get known() {
    return this.lists.value?.cifStatusList ?? []
  }

  private get statuses() {
    // A choice replaces the defaults and does not add to them: with Rejected chosen, approved rows
    // go out of sight. With the last choice taken back, the defaults apply again.
    if (this.chosenStatuses.length) return this.chosenStatuses
    return this.known.filter(({ label }) => shownAtFirst.includes(label)).map(({ value }) => value)
  }

  private async approveRejectCIF(verb: 'approve' | 'reject') {
    // Ticks are not cleared after a decision, so the check for waiting keeps rows that were
    // already decided from being sent again. Ticks on rows that are not loaded do not count
    // either.
    const rows = this.rows.rows.filter(row => isCifWaiting(row) && this.ticked.has(row))
    if (!rows.length) {
      const title = t(textMessages.messageTitle.ohSnapTitle)
      return alert({ title, message: t('Please select at least one CIF from the list') })
    }
    const isDanger = verb === 'reject'
    const question = `Are you sure you want to ${verb} CIF?`
    const about = cifNumbers(rows)
    if (!(await isConfirmed(question, isDanger ? 'Reject' : 'Approve', { isDanger, about }))) return
    // If this fails, neither the opener is told nor the rows are loaded again.
    await managerCIFApproval(rows, isDanger ? cifStatus.rejected : cifStatus.approved)
    this.options.onDecided()
    await this.rows.load()
  }

  private startDelimiting(row: CifRow) {
    // The field starts with the present end date, or empty if the row has none.
    this.delimitForm.reset({ end: row.cifEndDate ?? '' })
    this.delimiting = row
  }

  private backToRows = () => {
    this.delimitForm.reset()
    this.delimiting = undefined
  }

  private cancel = async () => (await mayDiscard(this)) && this.backToRows()

  private delimit = async () => {
    // Held in a constant, so that the row sent does not depend on what delimiting holds later.
    const row = this.delimiting
    if (!row) return
    await this.delimitForm.send(({ end }) => delimitCIF(row, end))
    this.backToRows()
    this.rows.load()
  }

  /**
   * A waiting row gets a box to tick and an approved one the button for its end date; rejected and
   * created rows are for reading only.
   */
  private controlsOf = (row: CifRow): RowControls => {
    if (isCifWaiting(row))
      return { box: { isOn: this.ticked.has(row), onChange: isOn => this.ticked.set(row, isOn) } }
    const delimit = { label: 'Set end date', onClick: () => this.startDelimiting(row) }
    return cifStatusOf(row) === 'approved' ? { buttons: [delimit] } : {}
  }

  private statusCards() {
    return countCards(
      counters.map(([status, counter]) => {
        // Made a string because the fetched statuses and chosenStatuses hold their ids as strings.
        // A card stays disabled until its id is in the fetched list, and shows a dash until the
        // first rows bring the counts.
        const id = String(cifStatus[status])
        return {
          label: statusLooks[status][1],
          count: this.counts?.[counter] ?? '-',
          isChosen: this.chosenStatuses.includes(id),
          isDisabled: !this.known.some(({ value }) => value === id),
          onToggle: () => {
            this.chosenStatuses = toggled(this.chosenStatuses, id)
          },
        }
      }),
    )
  }

  /**
   * The date field runs from the row's start to its present end, so an end date can be brought
   * forward but not put off.
   */
  private delimitSide(row: CifRow) {
    const values = {
      'CIF number': row.cifNumber,
      Percentage: percentText(row),
      'Start date': cifDay(row.cifStartDate),
    }
    return sheet(this, {
      title: t('Set end date'),
      body: html`
        ${facts(values, { missing: '-' })}
        ${field({ label: t('End date'), type: 'date', min: row.cifStartDate, max: row.cifEndDate, ...this.delimitForm.bind('end') })}`,
      foot: buttonRow(button('Cancel', this.cancel), submitButton('Save')),
      onSubmit: this.delimit,
      onBack: this.backToRows,
    })
  }

  override render() {
    if (this.delimiting) return this.delimitSide(this.delimiting)
    const { details } = this.options
    // For a role that may not be changed, the rows get no controls and the sheet no foot.
    const mayChange = mayChangeCif(details)
    const Duration = periodText(details.roleStartDate, details.roleEndDate)
    return sheet(this, {
      title: t('CIF approval'),
      body: html`<div class="form">
        ${roleSummary({ Role: details.roleDescription, Location: details.location, Duration }, details)}
        ${failedLine(this.lists, t('The statuses did not load'))}
        <div>${this.statusCards()} ${cifRows(this.rows, mayChange ? this.controlsOf : () => ({}))}</div>
      </div>`,
      foot:
        mayChange && this.rows.rows.length
          ? buttonRow(
              button('Reject', () => this.approveRejectCIF('reject'), 'danger'),
              button('Approve', () => this.approveRejectCIF('approve'), 'main'),
            )
          : undefined,
    })
  }
}
