/*
 * Lists the claim types of a category and leads from a card to where that type is claimed. Each
 * choice goes through one fork, which ends in an alert, another page, a popup or a new claim that
 * is handed to `onApply`. The type handed over is remembered for its page, so that the list can
 * scroll back to its card.
 */
import { currentPage, navigate } from '#frame/pages'
import { alert, showPopup } from '#frame/popups'
import { prefetch } from '#frame/screens'
import { html, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { ClaimInHand } from '../core/claimInHand'
import { claimTypeRefusal, isInClaimForm, kindOf } from '../core/kinds'
import { typeCard } from '../core/typeCard'
import { CDGetClaimEligibilityDetails, type ClaimType } from '../core/types.server'
import { type ClaimYear, inAddress } from '../core/year'

export interface TypesOptions {
  CategoryId: string | number
  year: ClaimYear
  /** The user has chosen a type that the claim form files. */
  onApply: (claim: ClaimInHand) => void
}

/** The type whose form each page opened last: its card is where the user comes back to. */
const openedOn = new WeakMap<object, string>()

/** The claim types of a category, each with its amounts and the way to its form. */
export default class ClaimTypes<Options extends TypesOptions = TypesOptions> extends View<Options> {
  private types = new Following(
    this,
    () => this.options,
    ({ CategoryId, year }) => CDGetClaimEligibilityDetails(CategoryId, year),
  )

  override init() {
    for (const name of ['claims', 'voucherEntry']) prefetch('view', name)
  }

  override updated() {
    const page = currentPage()
    const opened = page && openedOn.get(page)
    // Until the types are there no card can be scrolled to, so the id is kept. It is deleted at
    // its first use: later updates leave the user's own scrolling alone.
    if (!opened || !this.types.value) return
    openedOn.delete(page)
    this.querySelector(`[data-type="${CSS.escape(opened)}"]`)?.scrollIntoView({ block: 'center' })
  }

  private showForm(type: ClaimType, all: ClaimType[]) {
    const { claimTypeID: typeId } = type
    const { year, onApply } = this.options
    const kind = kindOf(type)
    // Comes before the kinds, so a refused type opens nothing, whatever its kind.
    if (type.validationMessage) return alert({ title: claimTypeRefusal(type) })
    if (kind === 'lta') return navigate(`ltaClaims/${inAddress({ claimtypeid: typeId, claimcode: 'LTA' })}`)
    if (kind === 'trip') return navigate('travelClaim')
    if (kind === 'advance') return this.raiseAdvance(type)
    openedOn.set(currentPage()!, typeId)
    // All types that the form files go along, not just the chosen one, since the category can
    // still be changed there.
    onApply(new ClaimInHand({ types: all.filter(isInClaimForm), typeId, year }))
  }

  private async raiseAdvance({ claimTypeID: selectedType, finalAmt: finalamt }: ClaimType) {
    const { year } = this.options
    // Only a truthy answer of the popup fetches the types and their amounts again.
    if (await showPopup('advClaimsPopup', { data: { finalamt }, year, selectedType })) this.types.load()
  }

  /** Draws the types, each under its id as `data-type`. */
  protected list(types: ClaimType[], apply: (type: ClaimType) => unknown) {
    return html`${types.map(type =>
      typeCard(type, {
        onApply: () => apply(type),
        onInfo: () => showPopup('showEligibilityPopup', { claimTypeId: type.claimTypeID }),
      }),
    )}`
  }

  override render() {
    return this.types.show(types => this.list(types, type => this.showForm(type, types)), {
      empty: {
        title: t('Nothing to claim here'),
        text: t('The claim types that you are eligible for appear here.'),
      },
    })
  }
}
