/*
 * Explains one health policy in a sheet and places the user's cover beside the explanation. The
 * `type` option picks the fixed texts and decides which of two services is asked for a cover. With
 * `leadsOn` the sheet gets a button that remembers the policy for the session and goes to the
 * policies' page.
 */
import { today } from '#base/days'
import { sessionVars } from '#base/vars'
import { type ApprovedCover, getApprovedCover } from '#features/bank/carePolicies/landing/landing.server'
import { navigate } from '#frame/pages'
import { html, t, View } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { money } from '#ui/money'
import { section } from '#ui/section'
import { sheet } from '#ui/sheet'
import { beside, Fetched } from '#ui/states'
import { getHealthAssistDetails, type PensionerCover } from './medical.server'
import { type PolicyType, policies } from './policies'

const approvedCover = ({ planName, sumInsured, calenderDescription }: ApprovedCover) =>
  section(
    { title: t('Last approved cover') },
    facts({ Plan: planName, 'Sum insured': money(sumInsured), 'Enrolment year': calenderDescription }),
  )

const ownCover = ({ policyNumber, sumInsured, validTill }: PensionerCover) =>
  section(
    { title: t('Your cover') },
    facts(
      { 'Policy number': policyNumber, 'Sum insured': money(sumInsured), 'Valid till': dayText(validTill) },
      { missing: '-' },
    ),
  )

/** Explains a health policy, with the user's own cover where there is one. It leads on to the policies' own page. */
export default class PolicyInformation extends View<{ type: PolicyType; leadsOn: boolean }> {
  /**
   * The policy year begins with the current calendar year: a day in 2026 asks for "2026-2027". For
   * the other two policies nothing is requested here.
   */
  private cover = new Fetched(this, () => {
    const year = Number(today().slice(0, 4))
    return this.isAssist ? getHealthAssistDetails(`${year}-${year + 1}`) : undefined
  })
  /**
   * The counterpart of `cover`: exactly one of the two sends a request for a given type, so at
   * most one cover is shown.
   */
  private approved = new Fetched(this, () =>
    this.isAssist ? undefined : getApprovedCover(this.options.type),
  )

  private get isAssist() {
    return this.options.type === 'ambrahealthassist'
  }

  override render() {
    const { title, points } = policies[this.options.type]
    // The policy is stored before the navigation starts, so that it is already there when the next
    // page looks for it.
    const enrol = () => {
      this.close()
      sessionVars.soughtPolicy = this.options.type
      navigate('ambraCareLayout')
    }
    return sheet(this, {
      title: t(title),
      foot: this.options.leadsOn
        ? html`<button class="btn btn-primary w-100" @click=${enrol}>${t('See plans and enrol')}</button>`
        : undefined,
      body: html`${beside(this.cover, ownCover, t('Your cover did not load'))}
        ${beside(this.approved, approvedCover, t('Your cover did not load'))}
        <ul class="stack mb-0 mt-3 ps-4">${points.map(point => html`<li>${t(point)}</li>`)}</ul>`,
    })
  }
}
