/*
 * Shows the visible tabs as a row of cards and, below it, the content for the last press: a search
 * for a house type, the approval list, or the earlier bookings when nothing has been pressed. The
 * tabs come through Fetched, which hands them to onAnswer and to body. Two session variables bring
 * state in from elsewhere: one returns a search, the other opens the approvals. Both are deleted
 * once read, so that they act a single time.
 */
import '../pensioner/pensioner.css'
import { keyed } from 'lit/directives/keyed.js'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { view } from '#frame/slot'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { found } from '#ui/found'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { walk } from '#ui/tabs'
import { comparableName, isHouseType } from './houseTypes'
import type { StaySearch } from './search/search'
import { getTabs, type StayTab } from './welfare.server'

declare global {
  interface SessionVars {
    /** A notice leads to the requests: whoever decides on stays begins with them. */
    opensStayDecisions?: boolean
  }
}

const icons = new Map([
  ['dashboard', icon('grid')],
  ['hotel', icon('building')],
  ['beach_access', icon('umbrella')],
  ['luggage', icon('suitcase')],
  ['approval', icon('check2-square')],
])

const colours = new Map([
  ['green', 'text-success-emphasis'],
  ['orange', 'text-warning-emphasis'],
  ['red', 'text-danger-emphasis'],
  ['purple', 'text-info-emphasis'],
])

const approvals = 'approve/rejectrequests'

const hasContent = ({ tabName }: StayTab) =>
  isHouseType(tabName) || ['dashboard', approvals].includes(comparableName(tabName))

function showHouses(search: StaySearch) {
  // Set before navigating, so that the search is there when the next page starts. init reads the
  // same variable when the user comes back.
  sessionVars.welfare = search
  navigate('stayListLayout')
}

/** The user's bookings, the search for a stay, and an approver's list: the server says which of them are offered. */
export default class WelfareDashboard extends View {
  @found @state() private selectedTab = 'dashboard'
  /** The last press on a tab that has a content; each one starts that content anew. */
  @found @state() private pressed?: { tab: StayTab }
  /** Outlasts a visit to another tab. */
  @found @state() private approvalStatus = 1
  /** Whose houses the user comes back from. */
  @found private search?: StaySearch

  private tabs = new Fetched(this, getTabs, {
    onAnswer: tabs => {
      const decisions = tabs.find(tab => tab.isVisible && comparableName(tab.tabName) === approvals)
      if (sessionVars.opensStayDecisions && decisions) this.onCardPress(decisions)
      // Dropped even if no such tab is offered, or a later visit would jump to the approvals.
      delete sessionVars.opensStayDecisions
    },
  })

  override init() {
    // Without a search in the session, the one already kept here stays.
    this.search = sessionVars.welfare ?? this.search
    delete sessionVars.welfare
  }

  private onCardPress(tab: StayTab) {
    this.selectedTab = comparableName(tab.tabName)
    // Such a tab is marked as selected, while the content shown before stays below it.
    if (!hasContent(tab)) return
    // A new object even for the same tab: keyed compares by identity, so a second press on Guest
    // House builds the form again, and without the earlier search it is empty.
    this.pressed = { tab }
    this.search = undefined
  }

  private onStatus = (status: number) => {
    this.approvalStatus = status
  }

  private card = (tab: StayTab) => {
    const isSelected = comparableName(tab.tabName) === this.selectedTab
    const colour = colours.get(tab.color.toLowerCase()) ?? 'text-primary'
    return html`<button
      class="btn ${isSelected ? 'btn-primary' : 'btn-light'} text-break"
      role="tab"
      aria-selected=${isSelected}
      tabindex=${isSelected ? 0 : -1}
      @click=${() => this.onCardPress(tab)}
    >
      <span class=${isSelected ? '' : colour}>${icons.get(tab.iconName) ?? icon('house')}</span>${tab.tabName}
    </button>`
  }

  private content(tabs: StayTab[]): [heading: string, TemplateResult] {
    // With nothing pressed these defaults match neither condition below and lead to the bookings
    // at the end.
    const { tabName = 'Dashboard', houseTypeId = 0 } = this.pressed?.tab ?? {}
    if (isHouseType(tabName))
      return [
        `${t('Search')} ${tabName}`,
        html`<div class="card card-body">
          ${view('searchStayView', { houseTypeId, houseTypeName: tabName, earlier: this.search, onSearch: showHouses })}
        </div>`,
      ]
    if (comparableName(tabName) === approvals)
      return [
        t('Approve/Reject Requests'),
        view('approvalListView', { status: this.approvalStatus, onStatus: this.onStatus }),
      ]
    const houseTabs = tabs.filter(tab => tab.isVisible && tab.houseTypeId > 0)
    return [t('Previous Bookings!'), view('bookingListView', { houseTabs })]
  }

  private body = (tabs: StayTab[]) => {
    // Reports get no card, but content still receives the unfiltered list and picks its house tabs
    // from that.
    const cards = tabs.filter(({ isVisible, isReport }) => isVisible && !isReport)
    const [heading, content] = this.content(tabs)
    return html`
      ${cards.length ? html`<div class="pensioner-tabs" role="tablist" aria-label=${t('Welfare')} @keydown=${walk}>${cards.map(this.card)}</div>` : nothing}
      <div role="tabpanel" aria-label=${heading}>
        <h2 class="mb-2">${heading}</h2>
        ${keyed(this.pressed, content)}
      </div>`
  }

  override render() {
    return html`<main class="app-main">${this.tabs.show(this.body)}</main>`
  }
}
