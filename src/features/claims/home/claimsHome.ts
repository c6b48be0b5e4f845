/*
 * Runs the claims home as a single view that shows a claim's form, the history or the claim types,
 * and moves between them by its own state. render looks at claim first, then at isReopening, then
 * at filter, and otherwise draws the home with its tabs. The lists hand the claim to showForm, and
 * closeForm takes it away again, which uncovers what was open before. Subclasses say through
 * hasYears and hasOwnForm which years and forms there are.
 */
import { settings } from '#base/settings'
import { track, trackView } from '#device/analytics'
import { onBack } from '#frame/back'
import { unsentIn } from '#frame/entered'
import { returnTo } from '#frame/pages'
import { view } from '#frame/slot'
import { stays } from '#frame/unsent'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { Following } from '#ui/following'
import { found } from '#ui/found'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { staying } from '#ui/staying'
import { chips, tabs } from '#ui/tabs'
import { getClaimSummery } from '../category/category.server'
import { categoryVariant, isFiledInOwnForm } from '../category/variants'
import type { ClaimInHand } from '../core/claimInHand'
import { openClaimList } from '../core/openClaimList'
import { CDConsolidateClaimHomePage, CDGetClaimEligibilityDetails, categories } from '../core/types.server'
import { type ClaimWanted, isJustTapped } from '../core/wanted'
import { type ClaimYear, setClaimYear } from '../core/year'
import type { ClaimFilter } from './claimHistory.view'
import { openClaims, type PastClaim } from './home.server'
import { type LeftClaim, leftClaim, openLeftClaim } from './leftClaim'
import { pastClaim } from './pastClaim'
import { openPastClaim } from './viewClaim'
import './claimsHome.css'

/** What both ways into the claims share: the types by category, the form of one of them, and the history. */
export abstract class ClaimsHome extends View<ClaimWanted> {
  @found @staying @state() private tab: string = categories.nctc
  @found @staying @state() private year: ClaimYear = 'CY'
  /** Set while the history is open. */
  @found @state() private filter?: ClaimFilter
  /**
   * Covers the history while it is set; the filter stays as it is, so closing the form without
   * saving leads back to the same list.
   */
  @state() private claim?: ClaimInHand
  /** The user came for the open claim alone. */
  private isWanted = false
  @state() private isReopening = false
  /** The form in which it was filed counts, whichever list it was opened from. */
  private isOwnForm?: boolean
  /**
   * Looks at the tab when it loads, and not when the tab changes later. That is why showTab has to
   * ask for it again.
   */
  private summary = new Fetched(this, async () =>
    this.hasOwnForm(this.tab) ? getClaimSummery() : (await CDConsolidateClaimHomePage()).category,
  )

  private openClaims = new Fetched(this, openClaims)

  /** The tabs' names tell few people what is under them. */
  private furtherTypes = new Following(
    this,
    () => this.other && { category: this.other.value, year: this.year },
    ({ category, year }) => CDGetClaimEligibilityDetails(category, year),
  )

  /** Last year's claims can be made here, where the company allows them. */
  protected abstract readonly hasYears: boolean

  /** The category is claimed in a form of its own here, and not in the standard one. */
  protected abstract hasOwnForm(CategoryId: string): boolean

  override connectedCallback() {
    const { claim } = this.options
    // Whoever comes for one claim starts in the history. It is opened at once only if it was just
    // tapped; otherwise the list is shown without opening it.
    if (claim) this.filter = { status: '-1', wanted: isJustTapped() ? claim : undefined }
    super.connectedCallback()
  }

  constructor() {
    super()
    stays<LeftClaim>(this, 'claim', {
      // Gives nothing to keep unless a form is open with something unsent in it. What was kept is
      // in turn ignored if the page was opened for a certain claim.
      get: () => (this.claim && unsentIn([this]).length ? leftClaim(this.claim) : undefined),
      set: left => this.options.claim || this.reopen(left),
    })
  }

  override init() {
    // Passes the year on at the start; after this only showYear and showForm do so.
    setClaimYear(this.year)
    trackView('claims')
    // Who came for one claim goes back to where they tapped it.
    onBack(() => !this.claim && !!this.filter && !this.options.claim && this.backToClaim(), this.signal)
  }

  /** Opens the form on which the user worked as the phone ended the app. */
  private async reopen(left: LeftClaim) {
    // The loading rows stand in for the home until the claim is there. If it cannot be opened, the
    // failure is swallowed and the home appears as usual.
    this.isReopening = true
    const claim = await openLeftClaim(left).catch(() => undefined)
    this.isReopening = false
    if (claim) this.showForm(claim)
  }

  /** The one category of an employee who has no other. */
  private get onlyCategory() {
    // Undefined while the summary is loading, with two or more categories, and for a single one
    // whose id is not in categories. Both tabs are offered in these cases.
    const [one, other] = this.summary.value ?? []
    return other ? undefined : Object.values(categories).find(id => id === one?.categoryId)
  }

  /**
   * The only category goes before the tab, which may still name one that this employee does not
   * have.
   */
  private get category() {
    return this.onlyCategory ?? this.tab
  }

  /** A category's own form has its own word on which categories there are. */
  private showTab = (tab: string) => {
    // Compares with the old tab, so it must be worked out before the tab is set, while the load
    // must come after it. Going from a standard category to one with its own form asks again;
    // going back does not.
    const isAskedAnew = this.hasOwnForm(tab) && !this.hasOwnForm(this.tab)
    this.tab = tab
    if (isAskedAnew) this.summary.load()
  }

  private showYear = (year: ClaimYear) => {
    setClaimYear(year)
    this.year = year
  }

  private viewEditClaims() {
    track('claims', 'View_claims_transaction_history', this.category === categories.ctc ? 'CTC' : 'nonCTC')
    this.showHistory(true)
  }

  private showHistory(isClaimHistory: boolean) {
    // A new filter object each time, so a status chosen on an earlier visit to the history is
    // gone. On the way back the open claims are renewed, as they may have been changed or
    // cancelled there.
    this.filter = isClaimHistory ? { status: '-1' } : undefined
    if (!isClaimHistory) this.openClaims.renew()
    scrollTo(0, 0)
  }

  /**
   * Gives true as the handler's answer to onBack in init. In the other cases that handler gives
   * false, and the step back is not taken up here.
   */
  private backToClaim() {
    this.showHistory(false)
    if (settings.isSelvaneCustomer) this.tab = categories.nctc
    return true
  }

  private goOn = (row: PastClaim) =>
    openPastClaim(this, row, { onOpen: this.showForm, onChange: this.openClaims.load })

  /**
   * Only the first category of the summary is asked, and until it has loaded there is no choice of
   * years.
   */
  private get lastYearVisible() {
    return this.hasYears && !!this.summary.value?.[0]?.previousYearApplicable
  }

  /**
   * The form is settled from the claim itself as it is opened. form then uses this answer rather
   * than the category of the tab.
   */
  private showForm = (claim: ClaimInHand, isWanted = false) => {
    setClaimYear(this.year, this.lastYearVisible)
    this.claim = claim
    this.isWanted = isWanted
    this.isOwnForm = isFiledInOwnForm(claim)
  }

  private closeForm = (isSaved: boolean) => {
    // Someone who came for this claim alone and saved nothing goes back to where they came from,
    // with the form left in place until then. Others get the view beneath it, and after a save the
    // home with the first tab and renewed open claims.
    if (this.isWanted && !isSaved) return returnTo('transaction')
    this.claim = undefined
    if (!isSaved) return
    this.tab = categories.nctc
    this.showHistory(false)
  }

  /** What a category's tab holds. */
  protected typesOf(CategoryId: string): TemplateResult {
    // A category without its own form gets the standard list. Of the others, only the non-CTC view
    // is given an onBack, which opens the history.
    const options = { CategoryId, year: this.year, onApply: this.showForm }
    if (!this.hasOwnForm(CategoryId)) return view('claimTypes', options)
    return CategoryId === categories.ctc
      ? view('ctcClaims', options)
      : view('claimNCTC', { ...options, onBack: () => this.showHistory(true) })
  }

  private form(claim: ClaimInHand) {
    // An empty category id in the claim's type also falls back to the current category, whereas
    // isOwnForm falls back only when undefined, as false is an answer too. Without a variant the
    // claims view gets the standard form.
    const category = claim.type?.categoryId || this.category
    const isOwn = this.isOwnForm ?? this.hasOwnForm(category)
    const variant = isOwn ? categoryVariant(claim, category) : undefined
    return view('claims', { claim, variant, onClose: this.closeForm })
  }

  override render() {
    const { claim, filter } = this
    if (claim) return this.form(claim)
    if (this.isReopening) return html`<main class="app-main">${loadingRows()}</main>`
    if (filter) return view('claimHistory', { filter, onOpen: this.showForm })
    // A failed summary counts as known, so the tabs and types still appear, with the failure line
    // between them. While it is loading, the types are drawn but hidden, so they need not wait to
    // begin their own loading.
    const isKnown = this.summary.value || this.summary.error
    return html`<main class="app-main stack">
      <div class="list-group">
        <button class="list-group-item list-group-item-action" @click=${this.viewEditClaims}>
          <span class="icon"><i class="bi bi-clock-history"></i></span>
          <span><b>${t('View Transaction History')}</b></span>
          <i class="bi bi-chevron-right"></i>
        </button>
      </div>
      ${openClaimList(this.openClaims, pastClaim, this.goOn)}
      ${isKnown ? this.choices() : loadingRows()} ${failedLine(this.summary, t('The claim categories did not load'))}
      <div class="stack" ?hidden=${!isKnown}>${this.typesOf(this.category)}</div>
    </main>`
  }

  private get offered() {
    const { onlyCategory } = this
    return [
      { value: categories.nctc, label: t('Non CTC Claims') },
      { value: categories.ctc, label: t('CTC Claims') },
    ].filter(({ value }) => !onlyCategory || value === onlyCategory)
  }

  private get other() {
    // Undefined if just one category is offered; furtherTypes then has nothing to ask for, and the
    // hint under the tabs is left out.
    return this.offered.find(({ value }) => value !== this.category)
  }

  private furtherNames({ value, label }: NonNullable<typeof this.other>) {
    // Joined into one line, such as "Travel, Books". While there are no names, the button is
    // hidden.
    const names = (this.furtherTypes.value ?? []).map(({ claimDesc }) => claimDesc).join(', ')
    return html`<div class="further-claims">
      <button class="btn btn-link w-100" ?hidden=${!names} @click=${() => this.showTab(value)}>
        <small class="text-primary">${t('More under {name}: {names}', { name: label, names })}</small>
      </button>
    </div>`
  }

  private choices() {
    return html`<div>
      ${tabs<string>({
        label: t('Claim category'),
        value: this.category,
        choices: this.offered,
        onChange: this.showTab,
      })}
      ${this.other ? this.furtherNames(this.other) : nothing}
      ${
        this.lastYearVisible
          ? chips({
              label: t('Claim year'),
              value: this.year,
              choices: [
                { value: 'CY', label: t('This Year') },
                { value: 'LY', label: t('Last Year') },
              ],
              onChange: this.showYear,
            })
          : nothing
      }
    </div>`
  }
}
