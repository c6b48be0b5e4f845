/*
 * Lets an approver read a claim line by line, lower the amounts and send the decision. Reading
 * turns the claim's lines into LineCards, and these hold what is typed, so the totals, the checks
 * and the data set that is sent draw on the same cards. An approval first passes the amounts, then
 * the remarks, then the question whether the claim still waits, and last a comparison with the
 * lines as they now stand. Any other choice skips these steps and goes straight to processRequest.
 */
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { trackInitialized } from '#device/analytics'
import type { ApprovalChoice } from '#features/approvals/approvals.server'
import { outdated } from '#features/approvals/decide'
import { required } from '#features/approvals/requestPopup'
import { html, nothing, t } from '#frame/view'
import { somethingWrong } from '#server/errors'
import { asRead } from '#ui/asRead'
import { fold } from '#ui/fold'
import { sum } from '#ui/money'
import { failedLine } from '#ui/states'
import { approvalHierarchy } from '../../bank/approvalHierarchy'
import { getClaimsApproverList } from '../../bank/approvers.server'
import { missingNames } from '../../bank/missingNames'
import { labelledAmount, voucherBlocks } from '../../bank/read/claimParts'
import type { ClaimField } from '../../core/fields'
import { getClaimFieldConfig } from '../../core/fields.server'
import { claimMoney, currencyNamed } from '../../core/money'
import { ClaimPopup } from '../claimPopup'
import { processRequest, refuse } from '../decisions'
import { LineCard, tooHigh } from './lineCard'
import { approvedTotal, hasApprovedAmtExceeded, instalmentsOf, isWhole, summaryDataSet } from './lines'
import { checkClaimPending, getApprovalList, getClaimsTransactionDataForApprover } from './summary.server'

interface Summary {
  ClaimTypeID: string
  cards: LineCard[]
  BaseCurrencyCode?: string
  /** 0 lists the approvers by the claim's type, all else by position. */
  isApprovalListPositionWise?: number
}

/** A claim line by line, each of which may be lowered. */
export default class ClaimsSummaryDetails extends ClaimPopup<Summary> {
  protected readonly layout = { title: 'Claim Details', returnLabel: 'Return', hasEligibility: true }

  private approvers = this.followType(claimTypeId => {
    if (!settings.isAmbraApp) return getApprovalList(this.record, claimTypeId)
    // Only an exact 0 asks by claim type. A head without the number, or a claim that has no value
    // yet, asks by position.
    const list = this.claim.value?.isApprovalListPositionWise === 0 ? 'claimType' : 'position'
    return getClaimsApproverList({ list, claimTypeId, claimId: this.claimId, employeeCode: this.claimant })
  })

  override init() {
    trackInitialized('Partial_claims')
  }

  protected async read() {
    const { lines: sent, ...head } = await getClaimsTransactionDataForApprover(this.claimId)
    // One line without its id or its claimed amount turns the whole claim away. Dropping just that
    // line would let the approver decide on a claim that is shown only in part.
    const lines = required(sent.length && sent.every(isWhole) ? sent : undefined)
    // Keeps the promises, not the answers. The lines start together, so a second line of the same
    // sub-type comes by before the first reply and must find the call already under way: sub-types
    // 801, 802 and 801 make two calls.
    const configCall = new Map<string, Promise<ClaimField[]>>()
    const cards = lines.map(async line => {
      const { ClaimDesc, ClaimTypeID, ClaimSubTypeID } = line
      const key = ClaimDesc || ClaimSubTypeID
      const question = { ClaimTypeID, ClaimSubTypeID }
      const asked = configCall.get(key) ?? getClaimFieldConfig(question, this.claimId)
      configCall.set(key, asked)
      const fields = await asked
      const names = await missingNames(line.voucher, fields, question)
      return new LineCard(this, { claimId: this.claimId, line, fields, names })
    })
    // The cards keep the order of the lines. If the fields of one line fail to load, the read
    // fails as a whole, so no line is shown without them.
    return { ...head, ClaimTypeID: lines[0]!.ClaimTypeID, cards: await Promise.all(cards) }
  }

  protected async decide(choice: ApprovalChoice, { cards }: Summary) {
    if (choice === '1') {
      // This has to stop the approval: for an amount that is too high approvedOf gives the figures
      // the line came with, so the claim would go out with an amount other than the one in the
      // box.
      if (hasApprovedAmtExceeded(cards)) return refuse(tooHigh)
      // The last one that is checked leads to its fault.
      if (!cards.reduceRight((isGood, card) => card.check() && isGood, true)) return false
      const { code, message } = await checkClaimPending(this.record)
      if (code !== 1) return refuse(message || somethingWrong, textMessages.messageTitle.noDataFetch)
      // An advance can be changed while it waits.
      await asRead({
        value: cards.map(({ line }) => line),
        latest: async () => (await getClaimsTransactionDataForApprover(this.claimId)).lines,
        load: () => {
          // The card's text names the former amount.
          this.options = { selectedModel: { ...this.record, requestDescription: '' } }
          outdated.tell()
          return this.claim.loadAnew()
        },
      })
    }
    // Lines without an end month give no instalments, and where there are none at all the key is
    // left out, not sent as an empty list.
    const Instalments = instalmentsOf(cards)
    const edits = { XMLVariable1: summaryDataSet(cards), ...(Instalments.length > 0 && { Instalments }) }
    const remarks = cards.map(({ entry }) => entry.remark)
    return processRequest(this.record, choice, edits, remarks)
  }

  protected override violation(claim: Summary) {
    const excess = sum(claim.cards.map(({ line }) => line.voucher.ExcessAmount))
    const amount = claimMoney(excess, currencyNamed(claim.BaseCurrencyCode ?? ''))
    return excess.gt(0)
      ? t("{amount} of what was claimed is above the day's limit.", { amount })
      : super.violation(claim)
  }

  protected body({ cards, BaseCurrencyCode: code = '' }: Summary) {
    const currency = currencyNamed(code)
    const isRefused = !['Pending', 'Approved'].includes(this.record.approvalStatusString ?? '')
    const claimed = sum(cards.map(({ line }) => line.ClaimedAmount))
    const lines = voucherBlocks(cards.map(card => card.show(code, this.readMode)))
    return html`
      <div class="d-grid gap-2" role="status">
        ${labelledAmount(`${`${t('Total Claim Amount')} ${code}`.trim()}:`, claimed, currency)}
        ${isRefused ? nothing : labelledAmount(`${t('Approved Amount')}:`, approvedTotal(cards), currency)}
      </div>
      ${fold(t('Claim Details'), html`<div class="stack">${lines}</div>`)}
      ${approvalHierarchy(this.approvers.value, t('Approver Details'))}
      ${failedLine(this.approvers, t('The approvers did not load'))}`
  }
}
