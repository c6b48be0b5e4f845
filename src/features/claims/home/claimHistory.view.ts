/*
 * Lists the past claims page by page for one status, and opens or cancels one of them. The chosen
 * status is kept in the caller's filter object and not in this view, so a list that is built again
 * starts with it. Opening hands the claim to onOpen, and the list loads again when openPastClaim
 * reports a change or a claim was cancelled.
 */
import { leadTo } from '#frame/focus'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { chips } from '#ui/tabs'
import { cancelOwnClaim, mayCancel } from '../core/cancelOwnClaim'
import type { ClaimInHand } from '../core/claimInHand'
import { openWanted } from '../core/wanted'
import { claimsPageSize, findPastClaim, moduleDetails, type PastClaim, statusCodes } from './home.server'
import { nameOf, pastClaim } from './pastClaim'
import { openPastClaim } from './viewClaim'

export interface ClaimFilter {
  /** That the list starts with. */
  status: string
  /** The claim to open at once. */
  wanted?: string
}

interface Options {
  /** Outlasts the list while one of its claims is open. */
  filter: ClaimFilter
  onOpen: (claim: ClaimInHand, isWanted?: boolean) => void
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
    // Cleared in the shared filter before the claim is opened; otherwise the list would open it
    // again when it is next built.
    filter.wanted = undefined
    if (wanted)
      openWanted(
        this,
        () => findPastClaim(wanted),
        row => this.open(row, true),
      )
  }

  /**
   * The status is written first, because the load reads it from the filter.
   */
  private choose = (status: string) => {
    this.options.filter.status = status
    this.claims.load()
  }

  /**
   * A row that was tapped here is not wanted. ClaimsHome uses the flag to send the user back to
   * where they came from.
   */
  private open(row: PastClaim, isWanted = false) {
    const onOpen = (claim: ClaimInHand) => this.options.onOpen(claim, isWanted)
    return openPastClaim(this, row, { onOpen, onChange: this.claims.load, isWanted })
  }

  /**
   * If the user keeps the claim after all, nothing is loaded again.
   */
  private async cancelClaimPopup(row: PastClaim) {
    const { ClaimId: id, claimTypeID: typeId, status } = row
    const isCancelled = await cancelOwnClaim({ id, typeId, status, name: nameOf(row) })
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

  /**
   * The two buttons stand side by side and not one inside the other, so a tap on the cross does
   * not open the claim too.
   */
  private row(row: PastClaim) {
    return html`<div class="list-group-item py-0">
      <button class="item flex-fill px-0 border-0 bg-transparent text-start" @click=${() => this.open(row)}>
        ${pastClaim(row)}
      </button>
      ${
        mayCancel(row.status)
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
