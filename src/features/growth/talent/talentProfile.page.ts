/*
 * Draws the growth page of one employee: a head with photo, name and designation, then summaries,
 * ratings, event history and tabs. The profile comes from the session variables or is loaded, and
 * its employee code is handed to the views below. The history and the tabs join the page later
 * than the rest, once the place kept for them is due.
 */
import { ref } from 'lit/directives/ref.js'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { view } from '#frame/slot'
import { html, nothing, t, View } from '#frame/view'
import { quiet } from '#server/servers'
import { Below } from '#ui/below'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { loadTalentCard, type TalentProfile } from './loadTalentCard'
import { designationLine, maySearch } from './rules'

function person(profile: TalentProfile) {
  const { employeeCode, employeeName, employeePhoto } = profile
  // The label is a key that is translated below, while the value is shown as it is, or as a dash
  // when empty.
  const { label, value } = designationLine(profile)
  return html`<section class="card mb-2" aria-label=${t('Profile')}>
    <div class="item pt-3">
      ${avatar(employeeName || employeeCode, employeePhoto, 'lg')}
      <span><h2>${employeeName || employeeCode}</h2><small>${employeeCode}</small></span>
      ${
        maySearch(user)
          ? html`<a class="btn btn-icon" href="#talentContactList" aria-label=${t('Search employees')}>
              <i class="bi bi-search"></i>
            </a>`
          : nothing
      }
    </div>
    <p class="box mx-3 mb-3">
      <i class="bi bi-diagram-3 text-primary"></i>
      <span><small>${t(label)}</small><b>${value || '–'}</b></span>
    </p>
  </section>`
}

/** One employee's growth. */
export default class TalentProfilePage extends View {
  /**
   * Read once, when the page is created; a later change of the variable doesn't alter this title.
   */
  readonly headerTitle = sessionVars.pageNavigationObject?.talentDescription
  /**
   * A profile already in the session variables is used without a request; a load starts when that
   * variable is null or undefined.
   */
  private profile = new Fetched(this, () => sessionVars.talentProfileData ?? loadTalentCard('', quiet))

  private below = new Below(this)

  /**
   * Until isDue holds, an empty element stands in for the two lower views. Its ref tells Below
   * where they belong, so it has to be in the page for as long as they aren't.
   */
  private card = (profile: TalentProfile) => {
    const holder = { employeeCode: profile.employeeCode }
    return html`${person(profile)} ${view('talentSummaries', holder)} ${view('talentRatings', holder)}
    ${
      this.below.isDue
        ? html`${view('talentEventHistory', holder)} ${view('talentTabs', holder)}`
        : html`<div ${ref(this.below.place)}></div>`
    }`
  }

  override render() {
    return html`<main class="app-main">${view('homeTabs')} ${this.profile.show(this.card)}</main>`
  }
}
