import { inOneLine } from '#base/lines'
import { leadTo } from '#frame/focus'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { chips } from '#ui/tabs'
import { cancelClaim } from '../core/cancel.server'
import type { ClaimInHand } from '../core/claimInHand'
import { claimMoney } from '../core/money'
import { openWanted } from '../core/wanted'
import { claimsPageSize, findPastClaim, moduleDetails, type PastClaim } from './home.server'
import { changeAdvance, isChangeableAdvance, viewClaim } from './viewClaim'

/** What the filter sends for each status. */
const statusCodes = {
  All: '-1',
  Draft: '5',
  Pending: '0',
  Returned: '4',
  Approved: '1',
  Rejected: '2',
  Cancelled: '3',
}

const canCancel = ({ status }: PastClaim) =>
  status !== 'Approved' && status !== 'Rejected' && status !== 'Cancelled'

const nameOf = ({ claimDesc, claimCode, AppliedAmount }: PastClaim) =>
  inOneLine(claimDesc || claimCode || t('Claim'), claimMoney(AppliedAmount))

export interface ClaimFilter {
  /** That the list starts with. */
  status: string
  /** The claim to open at once. */
  wanted?: string
}

interface Options {
  /** Outlasts the list while one of its claims is open. */
  filter: ClaimFilter
  onOpen: (claim: ClaimInHand) => void
}

/** The claims of this financial year. */
export default class ClaimHistory extends View<Options> {
  private claims = new Paged(this, page => moduleDetails(this.options.filter.status, page), {
    size: claimsPageSize,
    first: 1,
  })

  override init() {
    leadTo(this, 'h2')
    const { filter } = this.options
    const { wanted } = filter
    filter.wanted = undefined
    if (wanted)
      openWanted(
        this,
        () => findPastClaim(wanted),
        row => this.open(row),
      )
  }

  private choose = (status: string) => {
    this.options.filter.status = status
    this.claims.load()
  }

  private async open(row: PastClaim) {
    if (isChangeableAdvance(row)) return (await changeAdvance(row)) && this.claims.load()
    const claim = await viewClaim(row)
    if (claim && !this.signal.aborted) this.options.onOpen(claim)
  }

  private async cancelClaimPopup(row: PastClaim) {
    const isCancelled = await showPopup('cancelClaim', {
      requestId: row.ClaimId,
      details: nameOf(row),
      isRemarkNeeded: row.status !== 'Draft',
      cancel: (remark: string) => cancelClaim({ ClaimID: row.ClaimId, ClaimTypeID: row.claimTypeID }, remark),
    })
    if (isCancelled) this.claims.load()
  }

  override render() {
    return html`<main class="app-main">
      <div class="head mt-0"><h2>${t('Transaction History')}</h2></div>
      ${chips({
        label: t('Status'),
        value: this.options.filter.status,
        choices: Object.entries(statusCodes).map(([name, value]) => ({ value, label: t(name) })),
        onChange: this.choose,
      })}
      ${this.claims.show(row => this.row(row), {
        empty: {
          icon: icon('receipt'),
          title: t('No claims'),
          text: t('What you claim this year appears here.'),
        },
      })}
    </main>`
  }

  private row(row: PastClaim) {
    const { status, AppliedAmount, ApprovedAmount, AppliedDate, ApproverRemarks } = row
    const isCut =
      status === 'Approved' && ApprovedAmount && AppliedAmount && !ApprovedAmount.eq(AppliedAmount)
    return html`<div class="list-group-item py-0">
      <button class="item flex-fill px-0 border-0 bg-transparent text-start" @click=${() => this.open(row)}>
        <span class="icon"><i class="bi bi-receipt"></i></span>
        <span>
          <b>${nameOf(row)}</b>
          <small>${decisionBadge(status)} ${dayName(AppliedDate)}</small>
          ${isCut ? html`<small>${t('Approved Amount')} ${claimMoney(ApprovedAmount)}</small>` : nothing}
          ${ApproverRemarks ? html`<small>${ApproverRemarks}</small>` : nothing}
        </span>
      </button>
      ${
        canCancel(row)
          ? html`<button
              class="btn btn-icon"
              aria-label=${`${t('Cancel claim')}: ${nameOf(row)}`}
              @click=${() => this.cancelClaimPopup(row)}
            >
              <i class="bi bi-x-lg"></i>
            </button>`
          : nothing
      }
    </div>`
  }
}
