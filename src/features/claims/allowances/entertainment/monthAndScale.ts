/*
 * Keeps the month and the scale of an entertainment claim and loads what depends on them, step by
 * step. The claim type brings the months and the recent claims, type and month bring the role with
 * its scales, and role and scale bring the amounts. A chosen month either leads to the claim that
 * already holds it or enters the form, where it clears the scale and is judged. The save calls
 * answer, which waits along the same chain, and show draws the two choices with the figures below
 * them.
 */
import { startOfMonth } from '#base/days'
import { textMessages } from '#base/texts'
import { type AnyView, html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { Following } from '#ui/following'
import { Form } from '#ui/form'
import { judge, type Refusal } from '#ui/judge'
import { getExceptionalValidation } from '../../bank/checks.server'
import { calendarYear, getTransactionDetails, type RecentClaim } from '../../bank/recentClaims.server'
import { viewDraftClaim } from '../../bank/summary/claimScreens'
import { isOpenToChange } from '../../core/claimInHand'
import type { TypeAndSubType } from '../../core/request'
import { barNotice } from '../formParts'
import {
  type EntertainmentMonth,
  type EntertainmentRole,
  getBindEntertainmentMonth,
  getEntertainmentEligibilityAmount,
  getEntertainmentMajorRole,
} from './entertainment.server'
import { entertainmentFigures } from './entertainmentParts'
import type { OpenedEntertainment } from './openClaim'
import { firstInTurn } from './rules'

const { errorTitle } = textMessages.messageTitle
const outOfSequence =
  'Entertainment is to be applied in sequence. Please submit Entertainment for the previous month.'

/** Where a month waits for an earlier claim, the words for it. */
const pendingMessage = (month?: EntertainmentMonth) =>
  month?.IsPendingPreviousClaim ? month.Message || 'An earlier claim is still pending.' : ''

/**
 * These are functions, not values, so that each use reads the state of that moment; the opened
 * claim and the question may still be undefined when the class is built.
 */
interface Source {
  opened: () => OpenedEntertainment | undefined
  /** Nothing while no claim can be filled in. */
  question: () => TypeAndSubType | undefined
  /** The user has chosen another month or scale. */
  onChange: () => void
}

/** The month and the scale of an entertainment claim, with the role and the amounts that follow from them. */
export class MonthAndScale {
  /**
   * The types are inferred from the constructor, so a field has to be assigned there.
   */
  readonly form
  readonly months
  readonly #source: Source
  readonly #role
  readonly #eligibility
  readonly #claims

  constructor(host: AnyView, source: Source) {
    const typeId = () => source.question()?.ClaimTypeID
    // The check gives a message for an empty entry and false for a filled one.
    const form = new Form(
      host,
      { month: '', scaleID: '' },
      ({ month, scaleID }) => ({
        month: !month && 'Month is required!',
        scaleID: !scaleID && 'Scale is required!',
      }),
      { title: errorTitle },
    )
    // The key is truthy only with both a claim type and a month, and the `!` in the loader relies
    // on that.
    const role = new Following(
      host,
      () => typeId() && form.values.month,
      month => getEntertainmentMajorRole(typeId()!, month),
    )
    this.#source = source
    this.form = form
    this.months = new Following(host, typeId, getBindEntertainmentMonth)
    // The year is read when the load runs and is not part of the key, so a change of year alone
    // asks for nothing new.
    this.#claims = new Following(host, typeId, claimTypeID =>
      getTransactionDetails(calendarYear(), { claimTypeID }),
    )
    this.#role = role
    // There is no question for the amounts until the role has come and a scale is chosen. The form
    // values are spread after the source's question, so they win where names coincide.
    this.#eligibility = new Following(
      host,
      () =>
        role.value &&
        form.values.scaleID && { ...source.question()!, ...form.values, majorRoleID: role.value.MajorRoleID },
      getEntertainmentEligibilityAmount,
    )
  }

  get eligibility() {
    return this.#eligibility.value
  }

  /**
   * Gives an empty text where the months have not come, none is chosen or the chosen one waits for
   * nothing, so show can test it directly.
   */
  get pendingClaimMsg() {
    return pendingMessage(this.months.value?.find(({ Date: date }) => date === this.form.values.month))
  }

  /**
   * Also false while the role is loading or no scale is chosen. It decides whether the reporting
   * manager is named in the figures.
   */
  get #isHigher() {
    return (
      this.#role.value?.scales.find(({ scaleID }) => scaleID === this.form.values.scaleID)?.ScaleType ===
      'Higher'
    )
  }

  /** What the save says of both; nothing until the amounts for them have come. */
  async answer() {
    // The role has to come first, because the question for the amounts is built from its
    // MajorRoleID. Asked the other way round, the amounts would have no question yet.
    await this.#role.answer()
    const eligibility = await this.#eligibility.answer()
    const role = this.#role.value
    return eligibility && role && { ...this.form.values, role, eligibility }
  }

  /** Why nothing can be claimed for a month. */
  async #refusal(month: EntertainmentMonth, months: EntertainmentMonth[]): Promise<Refusal | undefined> {
    // firstInTurn returns the very object it was given when the month may be claimed, so the
    // comparison is by identity and the month must come out of this same list. With months 4 and 5
    // both applicable, choosing 5 gives 4 and is refused.
    const first = firstInTurn(month, months)
    if (first !== month) {
      // The earlier month's own pending message goes before the general hint to begin with that
      // month.
      const next = t(pendingMessage(first)) || t('Begin with {month}.', { month: first.Month })
      return [`${t(outOfSequence)} ${next}`, 'Alert']
    }
    // Without this check, or while the claim is not opened yet, the service is not asked and the
    // month passes.
    if (!this.#source.opened()?.checksMonths) return
    const { outcome, message } = await getExceptionalValidation(
      this.#source.question()!.ClaimTypeID,
      month.Date,
    )
    // Just these two outcomes refuse the month; with another one the message is dropped and the
    // month stands.
    if (outcome === 'sabbatical' || outcome === 'scp') return [message]
  }

  /**
   * The scale is cleared together with the month, since the scales belong to the role of that
   * month. The source is told before the check begins, so it does not wait for the answer. The
   * empty choice matches no month and is not judged.
   */
  async #claimDateChanged(date: string, months: EntertainmentMonth[]) {
    const month = months.find(({ Date: own }) => own === date)
    this.form.set({ month: date, scaleID: '' })
    this.#source.onChange()
    if (month) await judge(this.form, ['month', 'scaleID'], () => this.#refusal(month, months))
  }

  /** The claim that has taken a month. */
  #claimFor({ Date: date, IsApplicable }: EntertainmentMonth) {
    // Both dates are taken back to the start of their month, so a claim dated on another day of it
    // still matches. A status that begins with cancelled or rejected, in upper or lower case,
    // frees the month again.
    const isIts = ({ month = '', approvalStatus }: RecentClaim) =>
      startOfMonth(month) === startOfMonth(date) && !/^(cancelled|rejected)/i.test(approvalStatus)
    return IsApplicable ? undefined : this.#claims.value?.find(isIts)
  }

  /** A month whose claim is a draft, or was returned, leads to that. */
  #choose(date: string, months: EntertainmentMonth[]) {
    // A month without a claim, and the empty choice too, go on to the form. While the recent
    // claims are still loading no claim is found either.
    const month = months.find(({ Date: own }) => own === date)
    const claim = month && this.#claimFor(month)
    if (!claim) return this.#claimDateChanged(date, months)
    // The month alone is nothing that was entered, and whoever stays sees the former one again.
    this.form.preset({ month: this.form.values.month })
    return viewDraftClaim(claim)
  }

  #monthChoice(months: EntertainmentMonth[]) {
    // A stored claim keeps its month: it is then the one choice, and the field is disabled.
    const stored = this.#source.opened()?.stored?.detail
    return select({
      label: t('Select month'),
      empty: t('Select'),
      choices: stored?.Date
        ? [{ value: stored.Date, label: stored.Month }]
        : months.map(month => {
            // The status stands beside the name of a month that is taken. Such a month can still
            // be chosen if its claim is open to change, since choosing it leads to that claim.
            const claim = this.#claimFor(month)
            return {
              value: month.Date,
              label: claim ? `${month.Month} (${t(claim.approvalStatus)})` : month.Month,
              isDisabled: !month.IsApplicable && !isOpenToChange(claim?.approvalStatus ?? ''),
            }
          }),
      isDisabled: !!stored?.Date,
      ...this.form.bind('month'),
      // This comes after the spread of bind, so it replaces a handler given there, and the choice
      // passes through #choose before the form takes it.
      onChange: date => this.#choose(date, months),
    })
  }

  /** `shows` tells the amounts that have a field of their own. */
  #figures(role: EntertainmentRole, shows: (key: string) => boolean) {
    // Until the amounts come, payableScale is passed as undefined and shows a dash. An amount with
    // a field of its own is left out as a key, so it does not appear twice. The eligibility's own
    // view is drawn just for an error; while loading, the dashes do that work.
    const { billAmount, claimAmount, payableScale } = this.eligibility ?? {}
    return html`
      <section class="card card-body" aria-label=${t('Claim Details')}>
        ${entertainmentFigures({
          MajorRole: role.MajorRoleName,
          AnnualEligibility: role.AnnualEligibility,
          ...(!shows('BillAmount') && { billAmount }),
          ...(!shows('ClaimAmount') && { claimAmount }),
          payableScale,
          ApproverName: this.#isHigher ? role.reportingManagerName : '',
        })}
      </section>
      ${this.#eligibility.error ? this.#eligibility.show(() => html``) : nothing}`
  }

  /**
   * The scales come with the role, so their list is empty until a month is chosen and its role has
   * arrived. A scale without a name is shown by its type.
   */
  show(months: EntertainmentMonth[], shows: (key: string) => boolean) {
    const empty = { title: t('No major role is recorded for this month') }
    return html`
      ${this.#monthChoice(months)} ${this.pendingClaimMsg ? barNotice(this.pendingClaimMsg) : nothing}
      ${select({
        label: t('Scale'),
        empty: t('Select'),
        choices:
          this.#role.value?.scales.map(({ scaleID, ScaleName, ScaleType }) => ({
            value: scaleID,
            label: ScaleName || t(ScaleType),
          })) ?? [],
        ...this.form.bind('scaleID', this.#source.onChange),
      })}
      ${this.form.values.month ? this.#role.show(role => this.#figures(role, shows), { empty }) : nothing}`
  }
}
