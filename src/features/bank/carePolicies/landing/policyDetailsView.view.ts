/*
 * Draws a card for each policy that applies to the user, with its open years, latest enrolment,
 * last approved cover and the buttons that fit its state. Policies and covers are asked for at the
 * same time, and the cards appear when both have been answered. A button that leads to another
 * page first puts the chosen policy in `sessionVars.ambraCare`. The policies are loaded again when
 * an enrolment is told of and after a transaction was viewed.
 */
import { dotted } from '#base/lines'
import { sessionVars } from '#base/vars'
import { button } from '#features/bank/staffButtons'
import { type Address, navigate } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { money } from '#ui/money'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import { wholeYears } from '#ui/wholeYears'
import { enrolled } from '../enrolled'
import { policyBadge } from '../policyBadge'
import { isKnownPolicy, policyCodes, policySummary, policyTitle } from '../policyCodes'
import {
  type ApprovedCover,
  getApplicablePolicy,
  getLatestApprovedTransactions,
  type OfferedPolicy,
} from './landing.server'

declare global {
  interface SessionVars {
    /** The code of the policy that the user was reading about, and comes here for. */
    soughtPolicy: string
  }
}

/**
 * Replaces the whole choice, so without a draft the id of an earlier one does not linger.
 */
function choose({ policyId, policyCode }: OfferedPolicy, selectedTransactionId?: Id) {
  sessionVars.ambraCare = { policyId, policycode: policyCode, selectedTransactionId }
}

/**
 * The choice has to be stored before navigating: a policy page opened without one sends the user
 * back to the cards.
 */
function open(page: Address, policy: OfferedPolicy, draft?: Id) {
  choose(policy, draft)
  navigate(page)
}

/**
 * Gives, for example, 'Gold · ₹5,00,000 · 2025-2026'.
 */
const coverText = ({ planName, sumInsured, calenderDescription }: ApprovedCover) =>
  dotted(planName, money(sumInsured), calenderDescription)

/** The policies that apply to the user, each with what can be done about it now. */
export default class PolicyCards extends View {
  /** Shown once the covers have come or failed, which would else move the cards' buttons away. */
  private policies = new Fetched(this, async () => {
    // Started before the policies are awaited, so that the two requests run side by side. A
    // failure stays in `approved`, where `failedLine` finds it, and does not take the policies
    // down with it.
    const covers = this.approved.load()
    const policies = await getApplicablePolicy()
    await covers
    return policies
  })
  private approved = new Fetched(this, getLatestApprovedTransactions)

  override init() {
    // Coming back here ends the earlier choice.
    delete sessionVars.ambraCare
    // The answer may come after the user went back here.
    enrolled.listen(this.policies.load, this.signal)
  }

  override updated() {
    const { soughtPolicy } = sessionVars
    // This runs after each redraw, so it waits for the cards to be there. The wish is deleted
    // before scrolling, so that later redraws do not pull the page back.
    if (!soughtPolicy || !this.policies.value) return
    delete sessionVars.soughtPolicy
    // The code is escaped because it stands inside a selector. A policy that has no card is passed
    // over.
    this.querySelector(`[data-policy="${CSS.escape(soughtPolicy)}"]`)?.scrollIntoView({ block: 'center' })
  }

  private async view(policy: OfferedPolicy, transactionId: Id) {
    choose(policy)
    await showPopup('transactionDetails', { transactionId })
    // The status may be another by now, so the cards are read again.
    this.policies.load()
  }

  /** Whoever is enrolled for one year may still enrol for another. */
  private actions(policy: OfferedPolicy) {
    const { policyCode, calenderDescription, transactionId, transactionStatus } = policy
    // Falsy without an open year or for an unknown code, and then there is nothing to enrol in.
    const page = calenderDescription && isKnownPolicy(policyCode) && policyCodes[policyCode].page
    // A draft for an open year is continued; offering Enrol beside it would start a second one.
    if (page && transactionId && transactionStatus === 'draft')
      return button('Continue', () => open(page, policy, transactionId), 'main')
    // With an open year, an approved enrolment gives both Enrol and View, and a rejected one gives
    // Enrol alone. Without an open year, View is left for any transaction.
    return [
      page ? button('Enrol', () => open(page, policy), 'main') : nothing,
      transactionId && !(page && transactionStatus === 'rejected')
        ? button('View', () => this.view(policy, transactionId))
        : nothing,
    ]
  }

  private card(policy: OfferedPolicy) {
    const name = policy.policyName || policyTitle(policy.policyCode)
    const summary = policySummary(policy.policyCode)
    const year = policy.calenderDescription
    // Undefined where the policy has no approved cover and where the covers failed to load; the
    // card is drawn without it in both cases.
    const cover = this.approved.value?.find(({ policyId }) => policyId === policy.policyId)
    return html`<section class="card card-body gap-3" data-policy=${policy.policyCode} aria-label=${name}>
      <div class="item flex-wrap p-0">
        <span class="icon">${icon('shield-plus')}</span>
        <span>
          <h2>${name}</h2>
          ${summary ? html`<small>${summary}</small>` : nothing}
          <small>${year ? html`${t('Open for')} ${wholeYears(year)}` : t(policy.transactionId ? 'No other year is open' : 'No year is open for enrolment')}</small>
        </span>
      </div>
      ${
        cover || policy.transactionId
          ? facts({
              'Latest enrolment':
                policy.transactionId &&
                html`${policyBadge(policy)} ${wholeYears(policy.transactionCalender)}`,
              'Last approved cover': cover && wholeYears(coverText(cover)),
            })
          : nothing
      }
      <div class="d-flex flex-wrap gap-2">
        ${this.actions(policy)} ${button('Enrolments and receipts', () => open('transactionsListLayout', policy))}
      </div>
    </section>`
  }

  override render() {
    return this.policies.show(
      policies => html`<div class="stack">
        ${policies.map(policy => this.card(policy))}
        ${failedLine(this.approved, t('Your approved covers did not load'))}
      </div>`,
      {
        empty: { icon: icon('shield-plus'), title: t('No policy applies to you') },
        // As long as the screen: the cards would move away what stands below.
        loading: () => loadingRows(12),
      },
    )
  }
}
