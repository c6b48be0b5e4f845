/*
 * Draws the title bar above a page and the bar that goes with it below. Both elements watch the
 * shared `header` value and take from it what to show. The title bar has three forms: a count of
 * selected items, a search field, or the title with its buttons. Taps go the other way: a handler
 * changes `header`, calls a method of the current page, or leads to another page or popup. The
 * calls to the page are optional, so a page that lacks a method is passed over without an error.
 */
import './headerBar.scss'
import './footer'
import { html, LitElement, nothing, type TemplateResult } from 'lit'
import { getEmployeeName } from '#base/identity'
import { language, t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { backButtonHandler } from './back'
import { header } from './header'
import { latestFeature } from './latestFeature'
import { openMenu } from './menu'
import { currentPage, type HeaderControls, homeAddress, navigate } from './pages'
import { showPopup } from './popups'
import { endSearch } from './searched'
import { viewAfter } from './slot'

/**
 * A `count` of 0 leaves no trace: no number, no `data-word`, and the label as it is. With 'Pending
 * Actions' and 3, the name read out is 'Pending Actions, 3', while `data-word` keeps the bare
 * label. The listener in iconNames.ts finds these buttons by `btn-icon` and copies their
 * `aria-label` into the tooltip, so both have to stay.
 */
const button = (
  label: string,
  sign: TemplateResult,
  onClick: () => unknown,
  count: number | string = 0,
  className = '',
) => html`
  <button
    class="btn btn-icon ${className}"
    aria-label=${count ? `${label}, ${count}` : label}
    data-word=${count ? label : nothing}
    @click=${onClick}
  >
    ${sign}${count ? html`<span class="count">${count}</span>` : nothing}
  </button>`

/**
 * The row of `home` in headers.ts has the same text as its title, and `updated` compares the two.
 * If only one of them changes, the home page's tab would show both names.
 */
const appName = 'KelvoHR'

/**
 * A tap here counts as a use of the menu entry: its trigger moves to the front of the stored list,
 * so ['travel', 'showApprovals'] becomes ['showApprovals', 'travel'].
 */
function showPendingActions() {
  latestFeature('showApprovals')
  navigate('approvals')
}

class HeaderBar extends LitElement {
  constructor() {
    super()
    header.watch(this)
    // The labels are translated during the render, so a change of language has to lead to a new
    // one.
    language.watch(this)
  }

  /**
   * Renders into the element itself instead of a shadow root, so that page-wide styles such as
   * those of `btn` reach the buttons.
   */
  protected override createRenderRoot() {
    return this
  }

  /**
   * Asked for anew at each use, because the page may change between the render and a tap.
   * `Partial` makes the compiler insist that callers check for each method.
   */
  private get page() {
    return currentPage() as Partial<HeaderControls> | undefined
  }

  /**
   * Two sides have to agree: the header must allow the search and the page must have a method for
   * it. With only one of them there is neither a button nor a field.
   */
  private get canSearch() {
    return header.value.search && !!this.page?.search
  }

  private search(event: SubmitEvent) {
    // Without this the browser would submit the form itself and load the document anew.
    event.preventDefault()
    const field = (event.target as HTMLFormElement).querySelector('input')!
    // An empty field reaches neither the page nor the scrolling, only `endSearch`.
    if (field.value) {
      this.page?.search?.(field.value)
      // What is found begins there.
      scrollTo(0, 0)
    }
    endSearch(field)
  }

  private cancelSearch() {
    header.set({ isSearching: false })
    this.page?.cancelSearch?.()
  }

  private async openSearch() {
    header.set({ isSearching: true })
    // The field isn't in the document until the render that follows `isSearching` is done. Asked
    // for sooner, `querySelector` would find nothing, and the `?.` would hide that the focus was
    // never set.
    await this.updateComplete
    this.querySelector<HTMLInputElement>('#header_search_h')?.focus({ preventScroll: true })
  }

  /**
   * `toggleIcon` names the view that the button offers, not the one on show. With 'list' the label
   * is 'Show as a list', and the tap sets 'grid' for the way back. `changeView` is told nothing of
   * this, so the page and the icon have to start in step.
   */
  private toggleListGridView() {
    header.set({ toggleIcon: header.value.toggleIcon === 'list' ? 'grid' : 'list' })
    this.page?.changeView?.()
  }

  private unSelectAll() {
    // It takes `undefined` to end the selection; a count of 0 would keep the selection bar, as
    // `render` tests for `undefined` alone.
    header.set({ selectedCount: undefined })
    this.page?.unSelectAll?.()
  }

  protected override updated() {
    const { isShown, title } = header.value
    // 'Badges' becomes 'Badges, KelvoHR'. A hidden header, an empty title and the app's own name
    // all give plain 'KelvoHR'.
    document.title = isShown && title && title !== appName ? `${title}, ${appName}` : appName
  }

  /**
   * A selection goes before everything else, the back and menu buttons included. For the search
   * field `isSearching` isn't enough: where the page can't search, the title stays even if the
   * flag is still set.
   */
  override render() {
    const { isShown, isSearching, selectedCount, bottomMenu } = header.value
    if (!isShown) return nothing
    return html`
      <header class="app-bar ${bottomMenu ? 'has-tabs' : ''}">
        ${
          selectedCount === undefined
            ? html`${this.leading()} ${isSearching && this.canSearch ? this.searchBox() : this.titleAndButtons()}`
            : this.selection(selectedCount)
        }
      </header>`
  }

  private leading() {
    const { back, menuButton } = header.value
    return html`
      ${back ? button(t('Back'), html`<i class="bi bi-arrow-left"></i>`, backButtonHandler) : nothing}
      ${menuButton ? button(t('Menu'), html`<i class="bi bi-list"></i>`, openMenu, 0, 'menu-button') : nothing}`
  }

  /**
   * The id of the field is what `openSearch` looks for, so the two must change together. A header
   * without a placeholder falls back to 'Search', and the same text names the field for screen
   * readers.
   */
  private searchBox() {
    const placeholder = header.value.placeholder || t('Search')
    return html`
      <form class="search" role="search" @submit=${this.search}>
        <i class="bi bi-search"></i>
        <input
          class="form-control"
          id="header_search_h"
          type="search"
          enterkeyhint="search"
          placeholder=${placeholder}
          aria-label=${placeholder}
        />
      </form>
      ${button(t('Close search'), html`<i class="bi bi-x-lg"></i>`, () => this.cancelSearch())}`
  }

  /**
   * As a status region the heading has a new count read out without taking the focus. The count
   * comes from `header`, so it changes only when the page reports it there, not by the tap on
   * 'Select all' itself.
   */
  private selection(count: number) {
    return html`
      ${button(t('Choose none'), html`<i class="bi bi-x-lg"></i>`, () => this.unSelectAll())}
      <h1 role="status">${count} ${t('selected')}</h1>
      <button class="btn btn-link" @click=${() => this.page?.selectAllItems?.()}>${t('Select all')}</button>`
  }

  private titleAndButtons() {
    const { title, status, tripId, tripStart, pendingActions, news, toggleIcon, ...shows } = header.value
    // A status hides the note about a proxy login; only one of them has room below the title.
    const note = status || (sessionVars.isProxyLogin && t('For {name}', { name: getEmployeeName() }))
    // Counts the page's own buttons, to decide whether the bell still fits. Search and Add
    // together make two and drop it; Add alone leaves it. The button for Pending Actions doesn't
    // depend on this count.
    const own = [this.canSearch, this.page?.openFilter, shows.add, shows.toggle].filter(Boolean)
    // The order here is the order on the screen. Entries that don't apply are falsy, and the
    // mapping at the end turns them into `nothing`, as Lit would write a `false` out as a word.
    // The taxi has three cases: a `tripId` shows the running trip even without `tripStart`, an
    // empty one offers a start if `tripStart` is set, and `undefined` shows no taxi.
    const buttons = [
      // The taxi rocks while a trip runs.
      (tripId || (tripStart && tripId === '')) &&
        button(
          tripId ? t('Trip under way') : t('Start a trip'),
          html`<i class="bi bi-taxi-front"></i>`,
          () => navigate('travelClaim'),
          0,
          tripId ? 'is-running text-bg-primary' : '',
        ),
      this.page?.giveBadge &&
        button(t('Give badge'), html`<i class="bi bi-award"></i>`, () => this.page?.giveBadge?.()),
      shows.contactCard &&
        button(t('My contact card'), html`<i class="bi bi-qr-code"></i>`, () => showPopup('contactCard')),
      this.canSearch && button(t('Search'), html`<i class="bi bi-search"></i>`, () => this.openSearch()),
      this.page?.openFilter &&
        button(t('Filter'), html`<i class="bi bi-sliders"></i>`, () => this.page?.openFilter?.()),
      shows.add &&
        button(t('Add'), html`<i class="bi bi-plus-lg"></i>`, () => this.page?.addNewFromHeader?.()),
      shows.toggle &&
        button(
          toggleIcon === 'list' ? t('Show as a list') : t('Show as a grid'),
          toggleIcon === 'list' ? html`<i class="bi bi-list-ul"></i>` : html`<i class="bi bi-grid"></i>`,
          () => this.toggleListGridView(),
        ),
      shows.notifications &&
        own.length < 2 &&
        sessionVars.currentPage !== 'notificationsHistoryList' &&
        button(
          t('Notifications'),
          html`<i class="bi bi-bell"></i>`,
          () => navigate('notificationsHistoryList'),
          // Only the newest are counted.
          news > 9 ? '9+' : news,
        ),
      // A pensioner decides on nothing, as a rule.
      shows.approvals &&
        (pendingActions || homeAddress() !== 'pensionerDashboard') &&
        button(
          t('Pending Actions'),
          html`<i class="bi bi-check-square"></i>`,
          showPendingActions,
          pendingActions,
          'approvals',
        ),
    ].map(shown => shown || nothing)
    // Thirteen characters without a space mark a title as long: 'Questionnaire' just reaches that,
    // 'Device Mapping' doesn't, as its space breaks the run. The title opens the menu only while
    // the menu button is shown too; otherwise `nothing` leaves it without a listener.
    return html`
      <h1 class=${/\S{13}/.test(title) ? 'is-long' : ''} @click=${shows.titleMenu && shows.menuButton ? openMenu : nothing}>
        <span>${title}</span>${note ? html`<small class="d-block fw-normal text-truncate">${note}</small>` : nothing}
      </h1>
      ${buttons}`
  }
}

// Has to follow the class, which doesn't exist before its declaration has run. A name can be
// registered only once; a second call with it throws.
customElements.define('hr-header-bar', HeaderBar)

/**
 * A function and not a finished template, so that `bottomMenu` is read when the bar is drawn and
 * not when the module loads.
 */
const barToCome = () =>
  html`<div class="app-tabs ${header.value.bottomMenu ? '' : 'is-rail'}"><span class="tab"></span></div>`

class BottomBar extends LitElement {
  constructor() {
    super()
    header.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  /**
   * `isShown` rules both bars: a page that hides its header has no bottom bar either.
   */
  override render() {
    return header.value.isShown ? viewAfter(barToCome, 'bottomMenu') : nothing
  }
}

customElements.define('hr-bottom-bar', BottomBar)
