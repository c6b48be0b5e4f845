/*
 * Lists people with the number of their registered pictures, shows the figures above them and
 * leads to the pictures of whoever is tapped. The chosen tab is kept in `sessionVars` and not in
 * the page: the figures and the list both ask by it, and the page of pictures reads it to tell
 * whether one may decide. Typing a name loads the list alone, while changing the tab loads the
 * figures as well.
 */
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { html, nothing, t, View } from '#frame/view'
import { areRolesKnown, checkRole } from '#session/roles'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { Paged } from '#ui/paged'
import { avatar } from '#ui/person'
import { coming, Fetched, failedState } from '#ui/states'
import { tabs } from '#ui/tabs'
import { TypedSearch } from '#ui/typedSearch'
import {
  facesPageSize,
  getFaceRegistrations,
  getRegistrationStats,
  type Registration,
  type TabType,
} from './face.server'

declare global {
  interface SessionVars {
    /** What the pages of face registration share. */
    faceAttendance: { tabType: TabType; selectedEmployeeCode?: string; selectedEmployeeName?: string }
  }
}

/** Who has registered pictures of their face: the user, the team or everybody. */
export default class FaRegistrationList extends View {
  private name = new TypedSearch(this, () => this.list.load())

  /**
   * The first reading creates it with the user's own tab. Later readings get the same object, so a
   * tab chosen before is still chosen.
   */
  private get session() {
    sessionVars.faceAttendance ??= { tabType: 'self' }
    return sessionVars.faceAttendance
  }

  private stats = new Fetched(this, () => getRegistrationStats(this.session.tabType))
  /**
   * The tab and the typed text are read when a page is asked for, so a load after a change already
   * uses the new ones.
   */
  private list = new Paged<Registration>(
    this,
    index => getFaceRegistrations(this.session.tabType, index, this.name.text),
    { size: facesPageSize },
  )

  override init() {
    trackView('FA-registration', 'faRegistrationListLayout')
  }

  /**
   * The tab is set and the name reset before anything loads, because the requests read both.
   * Otherwise the new tab would be filtered by what was typed in the old one.
   */
  private changeTab(tabType: TabType) {
    this.session.tabType = tabType
    this.name.set()
    this.stats.loadAnew()
    this.list.load()
  }

  /**
   * Stored before navigating, since the next page reads the code as soon as it is created.
   */
  private showDetails({ employeeCode, employeeName }: Registration) {
    this.session.selectedEmployeeCode = employeeCode
    this.session.selectedEmployeeName = employeeName
    navigate('faImagesDetailsLayout')
  }

  private tabs() {
    // The choices depend on the roles, so a placeholder stands here until these are known. Whoever
    // is neither an admin nor has a team is left with one choice, and then no tabs are shown.
    if (!areRolesKnown()) return coming
    const choices: { value: TabType; label: string }[] = [{ value: 'self', label: t('My registration') }]
    if (checkRole(['admin'])) choices.push({ value: 'all', label: t('All employees') })
    if (user?.TeamCount) choices.push({ value: 'team', label: t('My team') })
    if (choices.length === 1) return nothing
    return tabs({
      label: t('Whose registration'),
      value: this.session.tabType,
      choices,
      onChange: tab => this.changeTab(tab),
    })
  }

  override render() {
    // Until the figures are there, the empty object leaves all three undefined, and a dash stands
    // for each.
    const { Total, Registered, PendingPhoto } = this.stats.value ?? {}
    return html`
      <main class="app-main">
        ${this.tabs()}
        ${this.stats.error ? html`<div class="mb-3">${failedState(this.stats.error, this.stats.load, t('The figures did not load'))}</div>` : nothing}
        <section class="card card-body mb-3" ?hidden=${!!this.stats.error}>
          ${facts({ Total, Registered, 'Pending photo': PendingPhoto }, { missing: '–' })}
        </section>
        ${this.session.tabType === 'self' ? nothing : this.name.show(t('Name or code'))}
        ${this.list.show(registration => this.row(registration), {
          keyOf: ({ employeeCode }) => employeeCode,
          empty: {
            icon: html`<i class="bi bi-person-bounding-box"></i>`,
            title: t('Nobody found'),
            text: this.name.text
              ? t('Try another part of the name or the code.')
              : t('The people whose pictures you look after appear here.'),
          },
        })}
      </main>`
  }

  /**
   * Waiting pictures come before approved ones: 3 registered and 1 pending shows "1 pending", 3
   * and 0 shows "Registered", 0 and 0 shows no badge.
   */
  private row(registration: Registration) {
    const { employeeCode, employeeName, employeePhoto, registered, pending } = registration
    return html`
      <button class="list-group-item list-group-item-action" @click=${() => this.showDetails(registration)}>
        ${avatar(employeeName, employeePhoto)}
        <span
          ><b>${employeeName}</b
          ><small>${employeeCode} · ${registered} ${registered === 1 ? t('picture') : t('pictures')}</small></span
        >
        ${
          pending
            ? html`<span class="badge bg-warning-subtle text-warning-emphasis">${pending} ${t('pending')}</span>`
            : registered
              ? badge('success', 'Registered')
              : nothing
        }
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
