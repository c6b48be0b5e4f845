/*
 * Runs the page on which an entertainment claim is filled in, kept as a draft, applied or
 * cancelled. The chosen claim is opened first, and `start` spreads its stored values over the
 * sub-type, the month and scale, and the configured fields. `question` names the type and sub-type
 * in hand for those parts, and is undefined when nothing can be claimed, which also removes the
 * action bar. `save` collects the answers of the parts, check by check, and sends them as one
 * voucher.
 */
import { writeDay } from '#base/days'
import { textMessages } from '#base/texts'
import { dropEntered } from '#frame/entered'
import { loading } from '#frame/loader'
import { returnTo } from '#frame/pages'
import { tell, tellError } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { select } from '#ui/choices'
import { fold } from '#ui/fold'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { amount } from '#ui/money'
import { emptyState, Fetched } from '#ui/states'
import { staying } from '#ui/staying'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { getClaimsApproverList } from '../../bank/approvers.server'
import { Disclaimers } from '../../bank/disclaimers'
import { cancelV3Claim } from '../../bank/read/cancelV3Claim'
import { isOpenToChange } from '../../core/claimInHand'
import { declarationText } from '../../core/declaration'
import { getAttributeBaseId } from '../../core/eligibility.server'
import { claimMoney, decimals } from '../../core/money'
import type { TypeAndSubType } from '../../core/request'
import { submissionDataSet } from '../../core/vouchers'
import { barNotice, notesCard, typeHeading } from '../formParts'
import { AddressedClaim } from '../selection'
import { submitAllowance } from '../submit'
import { ConfiguredFields } from './configuredFields'
import { bindEntertainmentHistoryDetails, type EntertainmentMonth } from './entertainment.server'
import { entertainmentHistory } from './entertainmentParts'
import { MonthAndScale } from './monthAndScale'
import { type OpenedEntertainment, openClaim } from './openClaim'

const { errorTitle } = textMessages.messageTitle
const submission = { key: 'submit_entertainment_data', saveStep: 'applyClaim', title: errorTitle }
/**
 * Stands in when the claim's set-up brings no notes of its own.
 */
const higherScaleNote =
  'Entertainment submitted on Higher Scale will go for approval to your immediate controller.'

/** The entertainment allowance, which is claimed month by month. */
export default class EntertainmentClaim extends View<{ options: string }> {
  /**
   * While this is undefined, `subType` falls back to the first sub-type.
   */
  @staying @state() private subTypeId?: string

  private selection = new AddressedClaim(this, 'claim_entertainment')
  private history = new Fetched(this, bindEntertainmentHistoryDetails)

  /**
   * Opening also fills the forms, so a second run would put the stored values over what was typed.
   */
  private opened = new Following(
    this,
    () => this.selection.typeToFile,
    async () => this.start(await openClaim(this.selection.chosen)),
    { isOnce: true },
  )

  /**
   * This part and `fields` read each other through functions that look the other one up when
   * called. Both need a written type, as inferred ones would depend on each other.
   */
  private choice: MonthAndScale = new MonthAndScale(this, {
    opened: () => this.opened.value,
    question: () => this.question,
    onChange: () => this.fields.clearAmounts(),
  })

  private fields: ConfiguredFields = new ConfiguredFields(this, {
    question: () => this.question,
    subType: () => this.subType,
    eligibility: () => this.choice.eligibility,
  })

  private disclaimers = new Disclaimers(this, () => this.opened.value?.setUp.disclaimers)

  private approvers = new Following(
    this,
    () => this.question && this.opened.value?.setUp.approverList,
    list => getClaimsApproverList({ list, claimTypeId: this.selection.typeToFile }),
  )

  private start(opened: OpenedEntertainment): OpenedEntertainment {
    // Ends here if the view's signal was aborted while the claim was loading, before a message is
    // shown or a form is filled.
    this.signal.throwIfAborted()
    const { detail, voucher } = opened.stored ?? {}
    if (opened.block) tell(opened.block, 'Alert')
    // A sub-type that is already chosen wins over the stored one.
    this.subTypeId ??= voucher?.ClaimSubTypeID
    this.choice.form.reset({ month: detail?.Date ?? '', scaleID: detail?.scaleID ?? '' })
    this.fields.start(voucher)
    return opened
  }

  private get subType() {
    const subTypes = this.opened.value?.setUp.subTypes
    // An id that isn't among the sub-types leads to the first one too, so this is undefined only
    // when there are none.
    return subTypes?.find(({ claimSubTypeId }) => claimSubTypeId === this.subTypeId) ?? subTypes?.[0]
  }

  /** Nothing for somebody who is blocked, and for a claim that can no longer be changed. */
  private get question(): TypeAndSubType | undefined {
    const { block, stored } = this.opened.value ?? {}
    if (!this.subType || block || (stored && !isOpenToChange(stored.status))) return undefined
    return { ClaimTypeID: this.selection.typeToFile, ClaimSubTypeID: this.subType.claimSubTypeId }
  }

  /**
   * Checks run in a fixed order, and the first that fails ends the save with the form untouched.
   * `question` is set here, because the buttons are drawn only while there is one. A draft, '0',
   * skips the check for a pending claim but none of the others.
   */
  private async save(IsSubmit: '0' | '1') {
    const { choice, fields } = this
    const question = this.question!
    if (!choice.form.check()) return
    // It may have been decided since the page was opened.
    if (IsSubmit === '1' && choice.pendingClaimMsg)
      await Promise.resolve(choice.months.load()).finally(loading())
    // Read a second time, because the reload above may have removed the message.
    if (IsSubmit === '1' && choice.pendingClaimMsg) return tellError(choice.pendingClaimMsg)
    const answer = await choice.answer()
    if (!answer) return tellError('The amounts for this month and scale did not load.')
    if (!fields.check()) return
    const { month, scaleID, role, eligibility } = answer
    // The defaults apply when the voucher lacks these amounts, for instance because the sub-type
    // has no such fields. An eligibility of 2750 then goes out as 2750.00 with two decimals.
    const {
      ClaimDate,
      BillAmount = eligibility.billAmount?.toFixed(decimals()),
      ClaimAmount = eligibility.claimAmount?.toFixed(decimals()),
      ...others
    } = fields.voucher
    // Refuses a missing amount as well as zero or a negative one, for a draft too.
    if (!amount(ClaimAmount)?.gt(0)) return tellError('Claim amount cannot be zero!')
    // Without a date of its own the claim is dated by its month.
    const voucher = {
      ClaimSubTypeID: question.ClaimSubTypeID,
      ClaimDate: ClaimDate || month,
      BillAmount,
      ClaimAmount,
    }
    // `ClaimID` is '0' for a claim that isn't stored yet. If the lookup of the `CombinationID`
    // fails, 0 is sent in its place and the claim still goes through. `others` can't override the
    // date or the amounts, since these were taken out of it above.
    await submitAllowance(this, submission, {
      ...question,
      ClaimID: this.selection.chosen.claimRequestId || '0',
      IsSubmit,
      date: writeDay(month, 'MM/DD/YYYY'),
      scaleID,
      MajorRoleID: role.MajorRoleID,
      CombinationID: await getAttributeBaseId(question, 'Approver')
        .finally(loading())
        .catch(() => 0),
      XMLVariable1: submissionDataSet([{ ...voucher, ...others }]),
      TotalAppliedAmount: ClaimAmount,
    })
  }

  private cancelClaimPopup = async () => {
    const { claimRequestId, claimTypeId, obj } = this.selection.chosen
    // A falsy answer leaves the page and its entries as they are. Otherwise the entries are
    // dropped before going back, as their claim is gone.
    if (!(await cancelV3Claim({ claimRequestId, claimTypeId, ...obj }, { closesLast: true }))) return
    dropEntered(this)
    returnTo('claims')
  }

  private storedActions({ stored }: OpenedEntertainment) {
    // A new claim has nothing to cancel, and one that is closed to changes offers no actions.
    if (!stored || !isOpenToChange(stored.status)) return nothing
    const title = 'Reason for Return to Employee'
    return html`
      ${
        stored.reason
          ? html`<button class="box w-100 border-0 text-start py-2" @click=${() => tell(stored.reason, title)}>
              <span><small>${t(title)}</small>${t(stored.reason)}</span>
            </button>`
          : nothing
      }
      <button class="btn btn-light btn-sm" @click=${this.cancelClaimPopup}>${t('Cancel claim')}</button>`
  }

  private subTypeChoice({ setUp }: OpenedEntertainment) {
    const { claimSubTypeId, amountLimit, amountLimitBasedOn } = this.subType!
    // Empty parts are left out so that no slash is left hanging: 2,500 with "Day" gives "₹2,500 /
    // Day", and without a basis just "₹2,500".
    const limit = [claimMoney(amountLimit), t(amountLimitBasedOn)].filter(Boolean).join(' / ')
    return html`
      ${select({
        id: 'claimSubType',
        label: t('Sub Category'),
        value: claimSubTypeId,
        choices: setUp.subTypes.map(({ claimSubTypeId: value, claimSubDesc: label }) => ({ value, label })),
        onChange: id => {
          this.subTypeId = id
          this.fields.changeSubType()
        },
      })}
      ${amountLimit ? html`<p class="box justify-content-between">${t('Limit')} <b>${limit}</b></p>` : nothing}`
  }

  private get hasMonth() {
    // A stored claim counts by itself, even if no month in the list can be claimed any more.
    return !!this.opened.value?.stored || !!this.choice.months.value?.some(({ IsApplicable }) => IsApplicable)
  }

  private form(opened: OpenedEntertainment, months: EntertainmentMonth[]) {
    if (!this.hasMonth) return emptyState({ title: t('No month is open for a claim') })
    return html`
      ${this.subTypeChoice(opened)} ${this.choice.show(months, key => this.fields.shows(key))} ${this.fields.show()}
      ${notesCard(opened.setUp.subModuleData.notes || higherScaleNote)} ${this.disclaimers.show()}
      ${fold(t('Terms'), html`<p class="small text-body-secondary">${t(declarationText)}</p>`, false)}
      ${approvalHierarchy(this.approvers.value)}`
  }

  private content(opened: OpenedEntertainment) {
    // Has to come first: a block also leaves `question` undefined, and the messages below would
    // then give the wrong reason.
    if (opened.block) return barNotice(opened.block)
    if (this.question) return this.choice.months.show(months => this.form(opened, months))
    return emptyState({
      title: t(
        this.subType ? 'This claim can no longer be changed' : 'Nothing can be claimed under this category',
      ),
    })
  }

  private actions() {
    // Before the fields have come, `check` would have none to look at and would pass an incomplete
    // claim.
    const maySave = this.fields.haveCome && !!this.choice.months.value
    return html`<section class="app-actions d-flex flex-wrap gap-2">
      <button class="btn btn-light px-3 flex-fill" ?disabled=${!maySave} @click=${() => this.save('0')}>${t('Save as draft')}</button>
      ${this.disclaimers.button(t('Apply'), () => this.save('1'), maySave)}
    </section>`
  }

  /**
   * The history is drawn outside the opened content, so it stays in view for somebody who is
   * blocked or has no open month. The action bar needs both a question and a month.
   */
  override render() {
    const opened = this.opened.value
    return html`
      <main class="app-main form claim-fields">
        ${typeHeading(icon('cup-hot'), t('Entertainment'), decisionBadge(opened?.stored?.status))}
        ${opened ? this.storedActions(opened) : nothing} ${entertainmentHistory(this.history)}
        ${this.opened.show(opened => this.content(opened))}
      </main>
      ${this.question && this.hasMonth ? this.actions() : nothing}`
  }
}
