/*
 * Draws the profile's start page: a brief card with the picture, the list of tabs and the download
 * of the bio-data. Reading the tabs comes first, since it also sets sessionVars.viewProfile and
 * clears the chosen tab; the undertakings follow from its result and add their counts to the
 * entries. The employee's details and the combination load independently, and each has its own
 * line for a failure.
 */
import { getEmployeeName } from '#base/identity'
import { sessionVars } from '#base/vars'
import { saveAndOpen } from '#device/files'
import { html, nothing, type TemplateResult, t, View } from '#frame/view'
import { readEmployeeProfile } from '#session/employee'
import { badge } from '#ui/badge'
import { Following } from '#ui/following'
import { icon } from '#ui/icon'
import { Fetched, failedLine } from '#ui/states'
import { ProfilePicture } from './aboutMe/picture'
import { profileCard } from './card'
import { chooseTab, readCombinationId, readTabs } from './myProfileData'
import { readSections } from './openTab'
import { bioDataAddress, type ProfileTab } from './profile.server'
import { openUndertakings } from './undertakings/openUndertakings'

/** The routes that a tab may lead to. */
const signs = new Map<string, TemplateResult>([
  ['aboutMe', icon('person')],
  ['co_ordinates', icon('geo-alt')],
  ['family', icon('people')],
  ['id_proofs', icon('person-vcard')],
  ['skills_qua', icon('mortarboard')],
  ['employmentHistory', icon('briefcase')],
  ['documents', icon('folder2-open')],
  ['residential', icon('house')],
  ['furniture', icon('lamp')],
  ['undertaking', icon('pen')],
  ['privacy_setting', icon('shield-lock')],
  ['ePms', icon('graph-up-arrow')],
])

/**
 * A tab whose code has no sign is left out of the list, so a new route needs an entry in the map
 * above.
 */
const leadsSomewhere = ({ tabCode }: ProfileTab) => signs.has(tabCode)

/**
 * The click stores the tab itself, because two tabs may share one route and tabOf looks at the
 * chosen one first. A tab without a name is shown by its code, and a count of 0 shows no badge.
 */
const entry = (tab: ProfileTab, toAgree = 0) => html`
  <a class="list-group-item list-group-item-action" href="#${tab.tabCode}" @click=${() => chooseTab(tab)}>
    <span class="icon">${signs.get(tab.tabCode)}</span>
    <span><b>${t(tab.tabName || tab.tabCode)}</b></span>
    ${toAgree ? badge('warning', t('{count} to agree', { count: toAgree })) : nothing}
    <i class="bi bi-chevron-right"></i>
  </a>`

export default class MyProfile extends View {
  private tabs = new Fetched(this, async () => {
    const tabs = (await readTabs()).filter(leadsSomewhere)
    // Most people open "About me" next: its sections are fetched ahead.
    const own = tabs.find(({ tabCode }) => tabCode === 'aboutMe')
    // A tab already in the session's map isn't fetched ahead. A failure is dropped here because
    // nothing on this page needs the answer.
    if (own && !sessionVars.profileTabs?.has(own.tabId)) readSections(own.tabId).catch(() => {})
    return tabs
  })
  /**
   * Yields false for an employee who may only read the profile. The flag is current once the tabs
   * have a value, as readTabs writes it before it returns.
   */
  private undertakings = new Following(
    this,
    () => !sessionVars.viewProfile && this.tabs.value,
    openUndertakings,
  )
  /**
   * Read anew on each visit and kept in the session, where combinationId() finds it without asking
   * again.
   */
  private combination = new Fetched(this, readCombinationId)
  /** A change may have been approved since the login. */
  private employee = new Fetched(this, readEmployeeProfile)
  private picture = new ProfilePicture(this, { width: 720, height: 1280 })

  private getEmployeeBioData = () =>
    saveAndOpen({ address: bioDataAddress(), hasToken: true, name: `Bio-data ${getEmployeeName()}.pdf` })

  /**
   * Until the undertakings have come, or where the tab has none, the count is undefined and entry
   * falls back to 0.
   */
  private entry = (tab: ProfileTab) =>
    entry(tab, this.undertakings.value?.find(({ tabId }) => tabId === tab.tabId)?.open.length)

  override render() {
    return html`<main class="app-main">
      ${profileCard({ isBrief: true, picture: this.picture })}
      <div class="stack">
        ${failedLine(this.employee, t('Your latest details did not load'))}
        ${failedLine(this.combination, t('The rules of your profile did not load'))}
        ${this.tabs.show(
          tabs => html`<nav class="list-group" aria-label=${t('Profile')}>${tabs.map(this.entry)}</nav>`,
          { empty: { title: t('No data found'), text: t('Your profile is not set up yet.') } },
        )}
        <button class="btn btn-light" @click=${this.getEmployeeBioData}>
          <i class="bi bi-download"></i>${t('Download bio-data')}
        </button>
      </div>
    </main>`
  }
}
