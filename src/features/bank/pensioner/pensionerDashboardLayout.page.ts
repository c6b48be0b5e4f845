/*
 * Lays out the pensioner's home: the card on top, a reminder of the certificate for those whose
 * home this is, and four tabs with their panel. The chosen tab lives in the view and in
 * `sessionVars`, and `choose` writes both. The medical tab has a second state, in which organ
 * donation takes the panel over. Child views ask for a change through the callbacks that they are
 * given.
 */
import './pensioner.css'
import { lookAgain } from '#base/lookAgain'
import { sessionVars } from '#base/vars'
import { homeAddress } from '#frame/pages'
import { view } from '#frame/slot'
import { html, nothing, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { staying } from '#ui/staying'
import { walk } from '#ui/tabs'

/**
 * Each `type` is the value kept for the session, part of the button's id and the case that
 * `content` looks for. A new entry needs its own branch there, or it would show medical help.
 */
const pensionerDashBoardOptions = [
  { type: 'dashboard', label: 'My details', picture: icon('person-vcard') },
  { type: 'services', label: 'Slips & services', picture: icon('file-earmark-text') },
  { type: 'lifeCertificate', label: 'Life certificate', picture: icon('patch-check') },
  { type: 'medical', label: 'Medical help', picture: icon('heart-pulse') },
] as const

type Tab = (typeof pensionerDashBoardOptions)[number]['type']

declare global {
  interface SessionVars {
    /** The tab of the pensioner's dashboard that was chosen last. */
    pensionerTab: Tab
  }
}

/** A pensioner's home page. */
export default class PensionerDashboard extends View {
  @staying @state() private tab = sessionVars.pensionerTab ?? 'dashboard'
  /** Medical help has given its place to organ donation. */
  @staying @state() private isDonorViewShown = false

  override init() {
    // Stores the starting tab at once, because the listener below reads an empty `pensionerTab` as
    // the wish for the first tab. While a tab is stored, the listener changes nothing.
    sessionVars.pensionerTab = this.tab
    // The menu leads to the first tab, also from here.
    lookAgain.listen(() => sessionVars.pensionerTab || this.choose('dashboard'), this.signal)
  }

  /**
   * Every choice ends the donor view, so pressing "Medical help" again, or going back from organ
   * donation, leads to the medical options.
   */
  private choose(tab: Tab) {
    this.tab = sessionVars.pensionerTab = tab
    this.isDonorViewShown = false
  }

  private showDonorView = () => {
    this.isDonorViewShown = true
    this.scrollToTabs()
  }

  private scrollToTabs() {
    this.querySelector('[role=tablist]')?.scrollIntoView()
  }

  /**
   * The tab buttons are rendered whichever tab is chosen, so this one can take the focus before
   * the next render. `preventScroll` keeps the focus from moving the page, and `scrollToTabs`
   * alone sets the position.
   */
  private showCertificate = () => {
    this.choose('lifeCertificate')
    this.querySelector<HTMLElement>('#pensioner_lifeCertificate')?.focus({ preventScroll: true })
    this.scrollToTabs()
  }

  /**
   * After the three checks `medical` is the one tab left, and its panel depends on
   * `isDonorViewShown`.
   */
  private content() {
    if (this.tab === 'dashboard') return view('pensionerDetailsView')
    if (this.tab === 'services') return view('pensionerAluminiView')
    if (this.tab === 'lifeCertificate') return view('pensionerLifeCertView')
    return this.isDonorViewShown
      ? view('pensionerOrganDonarView', { onBack: () => this.choose('medical') })
      : view('pensionerMedicalView', { onOrgan: this.showDonorView })
  }

  override render() {
    // Staff may look at the page, too.
    const isAtHome = homeAddress() === 'pensionerDashboard'
    // Only the chosen tab can be reached with the Tab key, since the others have a `tabindex` of
    // -1. Moving between them by keyboard is left to `walk`.
    return html`
      <main class="app-main">
        ${view('pensionerCard', { hasLogout: true })}
        ${isAtHome ? view('dueCertificate', { onOpen: this.showCertificate }) : nothing}
        <div class="pensioner-tabs" role="tablist" aria-label=${t('Dashboard')} @keydown=${walk}>
          ${pensionerDashBoardOptions.map(
            ({ type, label, picture }) => html`<button
              class="btn ${type === this.tab ? 'btn-primary' : 'btn-light'}"
              id="pensioner_${type}"
              role="tab"
              aria-selected=${type === this.tab}
              tabindex=${type === this.tab ? 0 : -1}
              @click=${() => this.choose(type)}
            >
              ${picture}${t(label)}
            </button>`,
          )}
        </div>
        <div role="tabpanel" aria-labelledby="pensioner_${this.tab}">${this.content()}</div>
      </main>`
  }
}
