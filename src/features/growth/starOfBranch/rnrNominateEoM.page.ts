/*
 * Shows one branch's nomination for the month and picks what the user can do with it. The
 * nomination and the category list load together; `content` then asks `starFormOf` which form
 * applies and renders the nomination form, the finished nomination with a way to nominate again,
 * or the nomination with the opinion view. Both embedded views get `onSent`, which closes the form
 * and fetches the details anew, so what shows after a send comes from the server's answer and not
 * from a local guess.
 */
import { getEmployeeCode, getEmployeeName } from '#base/identity'
import { lines } from '#base/lines'
import { sessionVars } from '#base/vars'
import { track, whoAndWhen } from '#device/analytics'
import { view } from '#frame/slot'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t } from '#frame/view'
import { facts } from '#ui/facts'
import { HandedPage } from '#ui/handedPage'
import { avatar } from '#ui/person'
import { section } from '#ui/section'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import type { Branch } from './nominateEoM'
import { categoryBoxes, memberPanel, storedPicture } from './parts'
import { starFormOf } from './rules'
import {
  getNominationCategory,
  getNominationDetails,
  type StarCategory,
  type StarNomination,
} from './star.server'

/**
 * One value for both replies, so `content` runs only when the nomination and the categories are
 * both there.
 */
type Loaded = StarNomination & { categories: StarCategory[] }

/** One branch's nomination of the month: to make, to look at, or to give an opinion on. */
export default class RnrNominateEoM extends HandedPage<Branch> {
  /**
   * Read when the page object is made; putting another branch in the session variable later does
   * not change this field.
   */
  protected readonly given = sessionVars.branchData
  protected readonly list = 'rnrEomList'
  /**
   * Puts the nomination form over an existing nomination. `nominateAgain` sets it; cancelling or a
   * finished send clears it.
   */
  @state() private isNominatingAgain = false
  /** Which of the other members shows. */
  @state() private member = 0

  private details = new Fetched(this, async (): Promise<Loaded> => {
    // Both requests start at once, and either one failing fails the whole load: without the
    // categories the form would have no choices and the nomination no names for its category ids.
    const [details, categories] = await Promise.all([
      getNominationDetails(this.handed.branchId),
      getNominationCategory(),
    ])
    return { ...details, categories }
  })

  /**
   * Called by the nomination form and by the opinion view after a successful send. An empty
   * message falls back to "Success".
   */
  private onSent = (message: string) => {
    toastAlert(t(message || 'Success'))
    // Must be cleared, or the form would stay open over the nomination just made.
    this.isNominatingAgain = false
    this.details.loadAnew()
  }

  private nominateAgain = () => {
    this.isNominatingAgain = true
    track('rnr', 'rnr_nominate_again', `RNR nominate again click by ${whoAndWhen()}`)
  }

  /**
   * Nothing was sent, so the details already loaded still hold and are shown without another
   * fetch.
   */
  private keepNomination = () => {
    this.isNominatingAgain = false
  }

  private branchHead(isOpinion: boolean) {
    const { branchName, calenderMonth, calenderYear } = this.handed
    // Only the opinion page asks for an opinion in its heading. The line is left out altogether
    // when the branch comes without a month.
    const purpose = isOpinion
      ? 'Give your opinion for star of the branch for the month of'
      : 'Star of the branch for the month of'
    return html`<div class="item px-0 pt-0">
      <span class="icon"><i class="bi bi-bank"></i></span>
      <span><h2>${branchName}</h2>${calenderMonth ? html`<small>${t(purpose)} ${calenderMonth} ${calenderYear}</small>` : nothing}</span>
    </div>`
  }

  private nomination({ nominatedPersonDetails, nominatedByName, categories }: Loaded) {
    // The assertion holds because `content` gets here only when `starFormOf` did not answer
    // "nominate", which means that the details hold a person with a code.
    const person = nominatedPersonDetails!
    return html`<section class="card card-body form" aria-label=${t('Nominated Employee')}>
      <h2>${t('Nominated Employee')}</h2>
      <div class="item p-0">
        ${avatar(person.employeeName, person.employeePhoto, 'lg')}
        <span><b>${person.employeeName}</b><small>${person.employeeCode}</small></span>
      </div>
      ${facts({ Department: person.department, 'Nominated by': nominatedByName })}
      ${person.remark ? html`<p class="box py-2"><span>${lines(person.remark)}</span></p>` : nothing}
      ${storedPicture(person.attachmentName)}
      ${categoryBoxes(t('Selected categories'), categories, { value: person.nominatedCategory })}
    </section>`
  }

  private otherMembers({ otherPanelMembersOpinion: members }: Loaded) {
    // `member` is a position in the list, not a code. With an empty list position 0 finds nothing,
    // and the whole section with its tabs is left out.
    const shown = members[this.member]
    if (!shown) return nothing
    const title = t('Other panel members')
    return section(
      { title },
      html`${tabs({
        label: title,
        value: this.member,
        choices: members.map((one, value) => ({
          value,
          label: one.employeeName || one.employeeCode || String(value + 1),
        })),
        onChange: member => {
          this.member = member
        },
      })}
      ${memberPanel(shown)}`,
    )
  }

  private content = (details: Loaded) => {
    const { branchId } = this.handed
    const { onSent, isNominatingAgain } = this
    // The nominator's code may be missing, and then `starFormOf` compares names exactly. Both ways
    // of writing the user's name are handed over so that either one matches.
    const names = [getEmployeeName(), getEmployeeName({ isSalutation: true })]
    const form = starFormOf(details, { code: getEmployeeCode(), names })
    // The flag wins over the rules: a nomination that is the user's own gives "nominated", yet the
    // form shows while `isNominatingAgain` is true.
    if (form === 'nominate' || isNominatingAgain) {
      // Cancelling needs a nomination to go back to, so a first nomination gets no `onCancel`.
      const onCancel = isNominatingAgain ? this.keepNomination : undefined
      return html`${this.branchHead(false)} ${view('nominateEoMView', { branchId, categories: details.categories, onSent, onCancel })}`
    }
    const { employeeCode } = details.nominatedPersonDetails!
    // The nominee's code goes to the opinion view along with the branch, since an opinion is
    // posted on one employee of one branch.
    return html`${this.branchHead(form === 'opinion')} ${this.nomination(details)} ${this.otherMembers(details)}
    ${
      form === 'opinion'
        ? view('starOpinion', { branchId, employeeCode, own: details.loggedInEmployeeOpinion, onSent })
        : html`<button class="btn btn-light w-100 mt-3" @click=${this.nominateAgain}>${t('Nominate again')}</button>`
    }`
  }

  override render() {
    // The navigation stands outside the fetched part, so it does not wait for the details.
    return html`<main class="app-main">${view('rnrNavigationView')} ${this.details.show(this.content)}</main>`
  }
}
