/*
 * Lets the user give a gem to a colleague with a written reason. The giver's details bring the
 * gems, the longest reason and the filter criteria, while the form holds the gem's id, the
 * colleague and the reason. The colleague comes from the search field or from a second popup, and
 * both work with the same filter. Once someone is chosen, the reason field and the submit button
 * appear. A successful gift closes the popup, is told through gemGiven, and then has its
 * certificate picture made.
 */
import { textMessages } from '#base/texts'
import { showSecondPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { isSameId } from '#server/read'
import { select } from '#ui/choices'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { field } from '#ui/field'
import { filterButton, searchRow } from '#ui/filterButton'
import { Form } from '#ui/form'
import { sheet } from '#ui/sheet'
import { emptyState, Fetched } from '#ui/states'
import { badgePicture } from '../badgePicture'
import { colleagueField } from '../colleagueField'
import { companyWord } from '../configuration'
import { makeCertificateImage } from '../dashboard/dashboard.server'
import { type BadgeGiver, type Gem, getRNRCustomAwardGiverDetails } from '../rewards.server'
import { gemGiven } from './gemGiven'
import { assignBadgeToEmployee, type GemsNominee, searchGemsNominees } from './giving.server'
import { type NomineeFilter, nomineeFilterCount, nomineeQuery } from './nomineeFilter'

/**
 * A gem with no badgeLimit, or one of zero, reads "Unlimited" and its availableLimit stays hidden.
 * With a limit of 10 and 3 left, the figure is 3.
 */
const allowance = ({
  badgeName,
  badgeImage,
  badgeLimit,
  availableLimit,
  expiryDate,
  currentCycle,
}: Gem) => html`
  <div class="box flex-wrap py-2">
    ${badgePicture(badgeImage)}
    <span class="flex-fill">
      <b>${companyWord('Available')} ${badgeName}</b>
      ${currentCycle ? html`<small>${t('for {period}', { period: currentCycle })}</small>` : nothing}
      ${expiryDate ? html`<small>${t('Expires')}: ${dayName(expiryDate)}</small>` : nothing}
    </span>
    <b class="ms-auto ${badgeLimit ? 'h1' : 'h2'}" role="status">${badgeLimit ? availableLimit : t('Unlimited')}</b>
  </div>`

const workplace = ({ code, designation, branchId, branchDescription }: GemsNominee) =>
  facts(
    { 'Employee Code': code, Designation: designation, 'Branch Code': branchId, Branch: branchDescription },
    { missing: '-', isInPairs: true },
  )

/** Gives a colleague a gem. */
export default class RnrAllocateGemPopup extends View {
  /**
   * Held here and not in the filter popup, so that it outlasts that popup and also narrows the
   * search field.
   */
  @state() private filter: NomineeFilter = {}
  private giver = new Fetched(this, getRNRCustomAwardGiverDetails)
  private form = new Form(this, { gemId: '', colleague: undefined as GemsNominee | undefined, reason: '' })

  /**
   * The form starts with an empty gemId, so the first gem counts as chosen until an id matches: of
   * gems 7 and 9, the id 9 picks the second. An empty list gives undefined, which `fields` and
   * `give` both have to handle.
   */
  private get gem() {
    const gems = this.giver.value?.giverBadges ?? []
    return gems.find(({ badgeID }) => isSameId(badgeID, this.form.values.gemId)) ?? gems.at(0)
  }

  /** The reason goes with the colleague. */
  private startAgain = () => this.form.set({ colleague: undefined, reason: '' })

  /**
   * Gives the trimmed text, so a reason of spaces alone counts as none.
   */
  private hasReason = () => this.form.values.reason.trim()

  /**
   * Waits until the second popup closes. Closing it without a nominee leaves the form as it was,
   * yet a filter applied there stays.
   */
  private async findByFilter({ filterCriteria }: BadgeGiver) {
    const colleague = await showSecondPopup('rnrGemNomineeFilter', {
      criteria: filterCriteria.filter(one => one.isApplicable).map(one => one.attributeTypeId),
      filter: this.filter,
      // Runs on Apply and on Clear, while the other popup is still open.
      onApply: (filter: NomineeFilter) => {
        this.filter = filter
      },
    })
    if (colleague) this.form.set({ colleague })
  }

  private give = async () => {
    const { gem } = this
    const { colleague, reason } = this.form.values
    // The button is already disabled for a blank reason; this also covers a missing gem and
    // narrows the types for the award.
    if (!gem || !colleague || !reason.trim()) return
    const award = { allocatedEmployeeCode: colleague.code, description: reason, badgeId: gem.badgeID }
    const { requestId, message } = await this.form.send(() => assignBadgeToEmployee(award))
    // The requestId decides success, not the message, which can come with either outcome. Without
    // an id the popup stays open with the form still filled in.
    if (!requestId) return tell(message || somethingWrong, textMessages.messageTitle.errorTitle)
    this.close()
    toastAlert(t(message || 'Success'))
    gemGiven.tell()
    // The gem is given with or without its picture.
    makeCertificateImage(requestId).catch(() => {})
  }

  override render() {
    const { colleague, reason } = this.form.values
    return sheet(this, {
      title: t('Give a gem'),
      body: html`<div class="form rnr-gem-form">${this.giver.show(giver => this.fields(giver))}</div>`,
      foot:
        colleague &&
        html`<button class="btn btn-primary w-100" ?disabled=${!reason.trim()} @click=${this.give}>${t('Submit')}</button>`,
    })
  }

  private fields(giver: BadgeGiver) {
    const { gem } = this
    if (!gem)
      return emptyState({ title: t('No gems to give'), text: t('Gems that you may give appear here.') })
    const { colleague } = this.form.values
    // The filter is read when a search runs, so one applied later counts too. A filter of { A:
    // '5', B: '' } asks for types "A,B" and for unit 5 together with the units of B.
    const search = colleagueField({
      find: async searchText => searchGemsNominees({ searchText, ...(await nomineeQuery(this.filter)) }),
      ...this.form.bind('colleague', {
        // Clearing the colleague clears the reason as well; swapping one colleague for another
        // keeps it.
        changed: chosen => chosen || this.startAgain(),
        loses: chosen => !chosen && this.hasReason(),
      }),
    })
    return html`
      ${select({
        ...this.form.bind('gemId', {
          changed: this.startAgain,
          shown: String(gem.badgeID),
          loses: this.hasReason,
        }),
        label: t('Gem'),
        choices: giver.giverBadges.map(({ badgeID, badgeName }) => ({ value: badgeID, label: badgeName })),
      })}
      ${allowance(gem)}
      ${
        colleague
          ? html`${search} ${workplace(colleague)}
            ${field({
              label: t('Reason'),
              type: 'textarea',
              maxLength: giver.reasonMaxCharLimit,
              hasCounter: true,
              ...this.form.bind('reason'),
            })}`
          : searchRow(
              search,
              filterButton(nomineeFilterCount(this.filter), () => this.findByFilter(giver)),
            )
      }`
  }
}
