import { navigate } from '#frame/pages'
import { html, nothing, state, t, View } from '#frame/view'
import { track } from '#session/analytics'
import { checkRole } from '#session/roles'
import { user } from '#session/user'
import { sessionVars } from '#session/vars'
import { avatar } from '#ui/person'
import { searchBox } from '#ui/searchBox'
import { Fetched, failedState, Paged } from '#ui/states'
import {
  getFaceRegistrations,
  getRegistrationStats,
  pageSize,
  type Registration,
  type TabType,
} from './face.server'

declare global {
  interface Pages {
    faRegistrationListLayout: FaRegistrationList
  }
  interface SessionVars {
    /** What the pages of face registration share. */
    faceAttendance: { tabType: TabType; selectedEmployeeCode?: string; selectedEmployeeName?: string }
  }
}

/** Who has registered pictures of their face: the user, the team or everybody. */
export default class FaRegistrationList extends View {
  @state() private text = ''

  private get session() {
    sessionVars.faceAttendance ??= { tabType: 'self' }
    return sessionVars.faceAttendance
  }

  private stats = new Fetched(this, () => getRegistrationStats(this.session.tabType))
  private list = new Paged<Registration>(
    this,
    index => getFaceRegistrations(this.session.tabType, index, this.text.trim()),
    { size: pageSize },
  )

  override init() {
    track('faRegistrationListLayout', 'FA-registration', 'Mobile')
  }

  private changeTab(tabType: TabType) {
    this.session.tabType = tabType
    this.text = ''
    this.stats.loadAnew()
    this.list.load()
  }

  private showDetails({ employeeCode, employeeName }: Registration) {
    this.session.selectedEmployeeCode = employeeCode
    this.session.selectedEmployeeName = employeeName
    navigate('faImagesDetailsLayout')
  }

  private tabs() {
    const tabs: [TabType, string][] = [['self', t('My registration')]]
    if (checkRole(['admin'])) tabs.push(['all', t('All employees')])
    if (user?.TeamCount) tabs.push(['team', t('My team')])
    if (tabs.length === 1) return nothing
    return html`
      <div class="strip mb-2" role="tablist">
        ${tabs.map(([tabType, label]) => {
          const isChosen = tabType === this.session.tabType
          return html`<button
            class="chip ${isChosen ? 'active' : ''}"
            role="tab"
            aria-selected=${isChosen}
            @click=${() => this.changeTab(tabType)}
          >
            ${label}
          </button>`
        })}
      </div>`
  }

  override render() {
    const { Total = '–', Registered = '–', PendingPhoto = '–' } = this.stats.value ?? {}
    const figure = (label: string, value: number | string) =>
      html`<div><dt>${label}</dt><dd>${value}</dd></div>`
    return html`
      <main class="app-main">
        ${this.tabs()}
        ${this.stats.error ? html`<div class="mb-3">${failedState(this.stats.error, this.stats.load, t('The figures did not load'))}</div>` : nothing}
        <section class="card card-body mb-3" ?hidden=${!!this.stats.error}>
          <dl class="facts">
            ${figure(t('Total'), Total)} ${figure(t('Registered'), Registered)}
            ${figure(t('Pending photo'), PendingPhoto)}
          </dl>
        </section>
        ${
          this.session.tabType === 'self'
            ? nothing
            : searchBox({
                label: t('Name or code'),
                text: this.text,
                onInput: text => {
                  this.text = text
                },
                onSearch: this.list.load,
              })
        }
        ${this.list.show(registration => this.row(registration), {
          keyOf: ({ employeeCode }) => employeeCode,
          empty: {
            icon: html`<i class="bi bi-person-bounding-box"></i>`,
            title: t('Nobody found'),
            text: this.text
              ? t('Try another part of the name or the code.')
              : t('The people whose pictures you look after appear here.'),
          },
        })}
      </main>`
  }

  private row(registration: Registration) {
    const { employeeCode, employeeName, employeePhoto, registered, pending } = registration
    return html`
      <button class="list-group-item list-group-item-action" @click=${() => this.showDetails(registration)}>
        ${avatar(employeeName, employeePhoto)}
        <span
          ><b>${employeeName}</b
          ><small>${employeeCode}, ${registered} ${registered === 1 ? t('picture') : t('pictures')}</small></span
        >
        ${
          pending
            ? html`<span class="badge bg-warning-subtle text-warning-emphasis">${pending} ${t('pending')}</span>`
            : registered
              ? html`<span class="badge bg-success-subtle text-success-emphasis">${t('Registered')}</span>`
              : nothing
        }
        <i class="bi bi-chevron-right"></i>
      </button>`
  }
}
