/*
 * Runs the claims page, with a year's figures on top and two tabs below: what may be claimed, and
 * the claims made. The chosen `year` steers the requests, which read it when they run, so a change
 * of year sets the field first and then reloads the parts. The list of claims and the second group
 * of types are created late, when they are first needed. A survey that is due replaces the whole
 * page until it is dealt with.
 */
import { ref } from 'lit/directives/ref.js'
import { dotted, inOneLine } from '#base/lines'
import { trackView } from '#device/analytics'
import { getPendingSurveyList, offerClaimsSurvey, surveyLeft } from '#features/company/outside/survey'
import { header } from '#frame/header'
import { html, nothing, state, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { Below } from '#ui/below'
import { dayName, dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { Paged } from '#ui/paged'
import { section } from '#ui/section'
import { beside, Fetched, loadingRows } from '#ui/states'
import { chips, tabs } from '#ui/tabs'
import { claimMoney } from '../../core/money'
import { openClaimList } from '../../core/openClaimList'
import {
  CDConsolidateClaimHomePage,
  CDGetClaimEligibilityDetails,
  type ClaimType,
  categories,
} from '../../core/types.server'
import { type ClaimWanted, isJustTapped, openWanted } from '../../core/wanted'
import { type ClaimYear, setClaimYear } from '../../core/year'
import { cancelV3Claim } from '../read/cancelV3Claim'
import {
  calendarYear,
  findRecentClaim,
  firstListed,
  getTransactionDetails,
  type RecentClaim,
} from '../recentClaims.server'
import { claimCard } from './claimCard'
import {
  aboutOf,
  claimName,
  createNewClaimApplyNow,
  mayContinue,
  viewCommonClaim,
  viewDraftClaim,
} from './claimScreens'
import { getClaimSummaryDetails, type YearSummary } from './summary.server'

type Tab = 'entitlements' | 'claims'

const pageSize = 20

/**
 * Draws a claim for the list of those still open, with name and amount joined in one line.
 */
function openClaim(claim: RecentClaim) {
  const { appliedAmount, approvalStatus, whenEntered } = claim
  const name = inOneLine(claimName(claim), claimMoney(appliedAmount))
  return html`<span><b>${name}</b><small>${decisionBadge(approvalStatus)} ${dayName(whenEntered)}</small></span>`
}

/** The bank's "Claim Reimbursement": a year's figures, what may be claimed, and what has been. */
export default class ExpenseSummary extends View<ClaimWanted> {
  @found @state() private year: ClaimYear = 'CY'
  @found @state() private tab: Tab = 'entitlements'
  /**
   * While true, `render` shows the survey card and nothing else of the page.
   */
  @state() private isSurveyDue = false

  private home = new Fetched(this, CDConsolidateClaimHomePage)
  /**
   * The year is read inside the function, not when the field is made, so a reload after
   * `selectYear` asks for the new one.
   */
  private ctcTypes = new Fetched(this, () => CDGetClaimEligibilityDetails(categories.ctc, this.year))
  /** They stand below the others, which mostly fill a phone's screen. */
  private otherTypes?: Fetched<ClaimType[]>
  /**
   * Until this callback runs, `otherTypes` is undefined and `entitlements` draws loading rows in
   * its place.
   */
  private below = new Below(this, () => {
    this.otherTypes = new Fetched(this, () => CDGetClaimEligibilityDetails(categories.nctc, this.year))
  })
  private summary = new Fetched(this, () => getClaimSummaryDetails(this.listedYear))
  /**
   * Filters a single page of 20 claims, so the list covers what may be continued among those, not
   * in the whole year.
   */
  private openClaims = new Fetched(this, async () => {
    const latest = await getTransactionDetails(this.listedYear, { size: pageSize })
    return latest.filter(mayContinue)
  })
  /** Asked for once their tab opens. */
  private recentClaims?: Paged<RecentClaim>

  /**
   * With "LY" in 2026 this is 2025.
   */
  private get listedYear() {
    return calendarYear() - (this.year === 'LY' ? 1 : 0)
  }

  /**
   * The size goes both to the request and to `Paged`, and the two must agree. Pages start at 1, as
   * the request counts them.
   */
  private findClaims() {
    const find = (page: number) => getTransactionDetails(this.listedYear, { page, size: pageSize })
    return new Paged(this, find, { size: pageSize, first: 1 })
  }

  /**
   * The tab is set before the base class connects, so the first drawing already shows the claims
   * when a certain claim was asked for.
   */
  override connectedCallback() {
    if (this.options.claim) this.showTab('claims')
    super.connectedCallback()
  }

  /**
   * The survey is settled before a wanted claim opens, so that its popup doesn't come up over the
   * survey card.
   */
  override async init() {
    header.set({ title: t('Expense Summary') })
    // Code outside this page reads the claim year too, so it has to match the page's own from the
    // start.
    setClaimYear(this.year)
    trackView('claims')
    surveyLeft.listen(this.offerSurvey, this.signal)
    await getPendingSurveyList()
    // The page may have been left during the wait; its signal is then aborted and the survey is
    // not offered.
    if (!this.signal.aborted) await this.offerSurvey()
    const { claim } = this.options
    if (claim && isJustTapped() && !this.isSurveyDue)
      await openWanted(this, () => findRecentClaim(claim), viewCommonClaim)
  }

  /**
   * Success means that no survey stands in the way; a rejection means that one is still due. It
   * also serves the Continue button and `surveyLeft`, so an answer given elsewhere can clear the
   * card.
   */
  private offerSurvey = async () => {
    this.isSurveyDue = await offerClaimsSurvey().then(
      () => false,
      () => true,
    )
  }

  /**
   * `otherTypes` and `recentClaims` may not exist yet. They are skipped then, and use the current
   * year once they are created. `home` stays as it is, since its request is passed no year here.
   */
  private loadYear() {
    for (const part of [this.ctcTypes, this.otherTypes, this.summary, this.openClaims]) part?.loadAnew()
    this.recentClaims?.load()
  }

  /**
   * The order matters: both the shared year and the field must hold the new value before
   * `loadYear` starts the requests.
   */
  private selectYear = (year: ClaimYear) => {
    setClaimYear(year)
    this.year = year
    this.loadYear()
  }

  private showTab = (tab: Tab) => {
    this.tab = tab
  }

  /**
   * Runs before `render`, so the list exists by the time `claims` draws it. `??=` creates it once,
   * and going back and forth between the tabs keeps the pages already loaded.
   */
  override willUpdate() {
    if (this.tab === 'claims') this.recentClaims ??= this.findClaims()
  }

  private async cancelClaimPopup(claim: RecentClaim) {
    // The claim is handed over under its fuller name, with the month where its type is monthly. A
    // cancelled claim changes the figures and the open claims as well as the list, so the whole
    // year is reloaded.
    if (await cancelV3Claim({ ...claim, claimTypeName: claimName(claim) })) this.loadYear()
  }

  override render() {
    if (this.isSurveyDue) return html`<main class="app-main">${this.surveyFirst()}</main>`
    return html`<main class="app-main">
      ${this.yearChoice()}
      ${this.summary.show(summary => this.figures(summary), { loading: () => loadingRows(2) })}
      <div class="mt-3">
        ${tabs({
          label: t('Expense Summary'),
          value: this.tab,
          choices: [
            { value: 'entitlements', label: t('Entitlements') },
            { value: 'claims', label: t('My Claims') },
          ],
          onChange: this.showTab,
        })}
      </div>
      ${this.tab === 'claims' ? this.claims() : this.entitlements()}
    </main>`
  }

  private surveyFirst() {
    return html`<section class="card state">
      <span class="icon"><i class="bi bi-card-checklist"></i></span>
      <h2>${t('Please answer a short survey first')}</h2>
      <button class="btn btn-primary" @click=${this.offerSurvey}>${t('Continue')}</button>
    </section>`
  }

  /**
   * Whether last year can be chosen depends on the first category alone. Without a category, or
   * without that flag, nothing is drawn and the year stays as it was.
   */
  private yearChoice() {
    return beside(
      this.home,
      ({ category: [first] }) =>
        first?.previousYearApplicable
          ? chips({
              label: t('Claim year'),
              value: this.year,
              choices: [
                { value: 'CY', label: t('Current Year') },
                { value: 'LY', label: t('Last Year') },
              ],
              onChange: this.selectYear,
            })
          : html``,
      t('The choice of years did not load.'),
    )
  }

  /**
   * Nothing is drawn unless at least one of the four amounts is above zero; a missing amount
   * counts as not above it.
   */
  private figures({ totalClaims, claimedAmount, ...others }: YearSummary) {
    const values = {
      Approved: claimMoney(others.approvedAmount),
      Pending: claimMoney(others.pendingAmount),
      Rejected: claimMoney(others.rejectedAmount),
    }
    const total = claimMoney(claimedAmount)
    const { approvedAmount, pendingAmount, rejectedAmount } = others
    // The list goes further back than a year that has only begun.
    if (![claimedAmount, approvedAmount, pendingAmount, rejectedAmount].some(amount => amount?.gt(0)))
      return html``
    const title = `${t('Claimed in')} ${this.listedYear}`
    return html`<section class="card card-body gap-3" aria-label=${title}>
      <div>
        <small>${title}${totalClaims ? ` · ${totalClaims} ${t(totalClaims === 1 ? 'claim' : 'claims')}` : nothing}</small>
        <div class="big">${total || '–'}</div>
      </div>
      ${facts(values)}
    </section>`
  }

  /**
   * `types` is undefined for a group that has not been asked for yet, which shows as loading rows.
   */
  private entitlements() {
    const category = (title: string, types?: Fetched<ClaimType[]>) =>
      section(
        { title },
        types?.show(all => html`<div class="list-group">${all.map(type => this.entitlement(type))}</div>`, {
          empty: { title: t('Nothing to claim here') },
        }) ?? loadingRows(),
      )
    // The marker for the second group is attached once the first has finished loading. Before that
    // the first group is still short, and the marker could be in sight too early.
    return html`
      <div class="mt-3">${openClaimList(this.openClaims, openClaim, viewDraftClaim)}</div>
      ${category(t('CTC Claims'), this.ctcTypes)}
      <div ${ref(this.ctcTypes.isLoading ? undefined : this.below.place)}>
        ${category(t('Non CTC Claims'), this.otherTypes)}
      </div>`
  }

  private entitlement(type: ClaimType) {
    const figures = [
      type.finalAmt && `${t('Balance')} ${claimMoney(type.finalAmt)}`,
      type.eligibleAmt && `${t('Eligibility')} ${claimMoney(type.eligibleAmt)}`,
    ]
    // This is the untranslated text, or an empty one where the type has no explanation; `t` is
    // applied when it is drawn.
    const about = aboutOf(type.claimCode)
    return html`<button class="list-group-item list-group-item-action" @click=${() => createNewClaimApplyNow(type)}>
      <span><b>${type.claimDesc}</b> <small>${dotted(...figures)}</small> ${about ? html`<small>${t(about)}</small>` : nothing}</span>
      <i class="bi bi-chevron-right"></i>
    </button>`
  }

  private claims() {
    // The heading appears when the list starts before the listed year. Compared as text,
    // "2025-04-01" is less than "2026", but "2026-01-01" is not, as it begins with the same four
    // digits and is longer.
    const first = firstListed(this.listedYear)
    const isLonger = first < String(this.listedYear)
    return html`${isLonger ? html`<h2>${t('Since {day}', { day: dayText(first) })}</h2>` : nothing}
      ${this.recentClaims?.show(
        claim => claimCard(claim, claimMoney(claim.appliedAmount), () => this.cancelClaimPopup(claim)),
        {
          className: 'stack',
          empty: {
            icon: icon('receipt'),
            title: t('No claims'),
            text: t('What you claim in this year appears here.'),
          },
        },
      )}`
  }
}
