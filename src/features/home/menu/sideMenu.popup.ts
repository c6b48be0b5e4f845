/*
 * Draws the side menu: who is logged in, a search, the pinned entries, the others by group, and
 * the logout. The offered entries are kept as one list, which the search narrows and the drawing
 * then splits into pins and groups. A tap on a row launches its entry, or pins and unpins it while
 * pinning is on. Opening reads the menu's data again, and sessionVars remembers that a list was
 * shown, so that the next opening starts with one.
 */
import { live } from 'lit/directives/live.js'
import { joinNames } from '#base/lines'
import { holding, holdingUnseen } from '#base/plainText'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { moment, timeOfDay } from '#server/readDates'
import { askLogout } from '#session/askLogout'
import { momentName } from '#ui/dayName'
import { mailText } from '#ui/mailText'
import { avatar } from '#ui/person'
import { loadingRows, soon } from '#ui/states'
import { fitted } from '#ui/tiles'
import { isCurrentEntry } from './currentEntry'
import { entryCount, entryLabel, isOffered, type MenuEntry, menuEntries, routeOf } from './entries'
import { launch, launchFrom } from './launch'
import { isPinned, pinned, pinsChosen, storeUserMenuSorting } from './pins'
import { readMenu } from './prepareMenu'

/** What is no day with a time is shown as it came. */
const lastLoginText = (written: string) =>
  (timeOfDay(written) && momentName(moment('DD/MM/YYYY')(written))) || written

/**
 * Filters anew at each call, by what the session knows at that moment. The view keeps the result
 * in a field instead of calling this while it draws.
 */
const offeredNow = () => menuEntries.filter(isOffered)

/** For the finger alone: the menu has an entry of that name. */
const toProfile = (picture: TemplateResult) => html`<a
  class="text-decoration-none"
  href="#myProfile"
  tabindex="-1"
  aria-hidden="true"
  @click=${launchFrom('openMyProfile')}
  >${picture}</a
>`

/** Who can't read the language that is on looks for the way back in English. */
const orEnglish = (text = '') => `${t(text)} ${text}`

/** What people look for in the menu, and the login page has. */
const onLoginPage = (text: string) =>
  holdingUnseen(text)(
    orEnglish("Sign in on somebody's behalf, for somebody else, see as, view as, switch, colleague, proxy"),
  ) && t("To sign in on somebody's behalf, log out and tap “More”.")

/**
 * With isPinning in the options the menu opens in pinning mode, and Done then closes it instead of
 * going back to the normal list.
 */
export default class SideMenu extends View<{ isPinning?: boolean }> {
  override className = 'offcanvas offcanvas-start show'
  /** Nothing until it is known, and then the same at each tap: no entry gives its place to another. */
  @state() private offered = sessionVars.isMenuKnown ? offeredNow() : undefined
  @state() private text = ''
  /** A tap pins or unpins an entry instead of opening it. */
  @state() private isPinning = false
  /**
   * Triggers in the order of the taps; an entry pinned and then unpinned is in here twice.
   */
  private tapped: string[] = []

  /**
   * The option is copied because the state changes with the button in pinsHead, which still has to
   * ask the option how the menu was opened.
   */
  override connectedCallback() {
    super.connectedCallback()
    this.isPinning = !!this.options.isPinning
  }

  /**
   * Works out the entries twice: after the first wait, and again when all reads have settled, for
   * those that depend on late data. Awaiting read cannot throw, as readMenu settles failures too.
   */
  override async init() {
    const { parentElement: around, signal } = this
    // A tap inside the menu bubbles up to here with another target, so only one beside the menu
    // closes it.
    around!.addEventListener('click', ({ target }) => target === around && this.close(), { signal })
    const read = readMenu()
    await soon(read)
    // The view may have gone during the wait; then neither the session nor the list is touched.
    if (signal.aborted) return
    sessionVars.isMenuKnown = true
    this.offered = offeredNow()
    await read
    this.offered = offeredNow()
  }

  /**
   * Listeners hear of the pins once, at closing, and not at all if nothing was tapped.
   */
  override onClose() {
    if (this.tapped.length) pinsChosen.tell(this.tapped)
  }

  /**
   * An entry matches by what is seen of it in the current language, or by a wider text that adds
   * the English label and description and the unseen words in finds. While offered is undefined
   * the result is empty, so Enter has nothing to take.
   */
  private get found() {
    const [isSeen, isFound] = [holding(this.text), holdingUnseen(this.text)]
    return (
      this.offered?.filter(entry => {
        const { label, about = '', finds } = entry
        const seen = `${entryLabel(entry)} ${t(about)}`
        return isSeen(seen) || isFound([seen, ...[label, about, finds].map(orEnglish)].join(' '))
      }) ?? []
    )
  }

  /** Enter takes the only entry that is left. */
  private onKey = ({ key, isComposing }: KeyboardEvent) => {
    const [entry, other] = this.found
    // An Enter that ends the composing of a character belongs to the typing. With two entries
    // left, other is set and nothing is launched.
    if (key !== 'Enter' || isComposing || !entry || other) return
    if (this.isPinning) this.togglePin(entry)
    else launch(entry.trigger)
  }

  /**
   * What isPinned reads is no state of this view, so the drawing is requested by hand: right after
   * the call, and again when storing is done.
   */
  private async togglePin({ trigger }: MenuEntry) {
    this.text = ''
    this.tapped.push(trigger)
    // The direction comes from the pin as it stands before the call: a pinned entry sends isAdding
    // false, another one true.
    const stored = storeUserMenuSorting({ isAdding: !isPinned(trigger), screenCode: trigger })
    this.requestUpdate()
    await stored
    this.requestUpdate()
  }

  /**
   * The binding with live compares with what the field really holds, so the emptied text of
   * togglePin reaches it whatever was typed since the last drawing.
   */
  override render() {
    this.ariaLabel = t('Menu')
    return html`
      <header class="offcanvas-header">
        ${this.person()}
        <button class="btn btn-icon" aria-label=${t('Close menu')} @click=${() => this.close()}>
          <i class="bi bi-x-lg"></i>
        </button>
      </header>
      <div class="search" role="search">
        <i class="bi bi-search"></i>
        <input
          class="form-control"
          type="search"
          placeholder=${t('Search the menu')}
          aria-label=${t('Search the menu')}
          .value=${live(this.text)}
          @input=${(event: Event) => {
            this.text = (event.target as HTMLInputElement).value
          }}
          @keydown=${this.onKey}
        />
      </div>
      <nav class="offcanvas-body menu">${this.list()}</nav>
      <footer class="offcanvas-foot">
        <button class="btn btn-light w-100" @click=${askLogout}>
          <i class="bi bi-box-arrow-right"></i>${t('Log out')}
        </button>
      </footer>`
  }

  /**
   * The picture is a link only if the profile is among the offered entries, so it is a plain
   * picture while they load. A missing user gives empty fields instead of an error.
   */
  private person() {
    const { FirstName, LastName, EmployeePhoto, Email, LastLogin } = user ?? {}
    const name = joinNames(FirstName, LastName)
    const picture = avatar(name, EmployeePhoto, 'lg')
    return html`
      <div class="item p-0 overflow-hidden">
        ${this.offered?.some(({ trigger }) => trigger === 'openMyProfile') ? toProfile(picture) : picture}
        <span>
          <b class="fs-5">${name}</b>
          <small>${mailText(Email ?? '')}</small>
          ${LastLogin ? html`<small>${t('Last login')}: ${lastLoginText(LastLogin)}</small>` : nothing}
        </span>
      </div>`
  }

  private list() {
    if (!this.offered) return loadingRows()
    const text = this.text.trim()
    const { found } = this
    // While pinning, pinned entries stay in their groups, so a row does not move away when it is
    // tapped.
    const pins = this.isPinning ? [] : pinned(found)
    const others = found.filter(entry => !pins.includes(entry))
    // A missing count and a count of 0 both mean that nothing waits.
    const waits = ({ count }: MenuEntry) => !this.isPinning && !!count?.()
    const groupOf = (entry: MenuEntry) => (waits(entry) ? 'Waiting for you' : entry.group)
    // Waiting entries are put first, so their group leads, and the Set keeps each group at its
    // first place. If one of two entries in a second group waits, the order is the waiting group,
    // the first group, the second group.
    const groups = [...new Set([...others.filter(waits), ...others].map(groupOf))]
    const rows = (group: string) =>
      others.filter(entry => groupOf(entry) === group).map(entry => this.row(entry))
    // This is false while entries are left. The status paragraph is drawn even then, empty,
    // because screen readers announce a change in a region that is already there.
    const told = !found.length && (onLoginPage(text) || t('Nothing found'))
    return html`
      <p class=${told ? 'mt-3' : 'm-0'} role="status">${told || nothing}</p>
      ${this.isPinning ? nothing : rows('')}
      ${this.isPinning || pins.length || !text ? this.pinsHead() : nothing}
      ${pins.length ? html`<div class="tiles" ${fitted}>${pins.map(entry => this.row(entry, 'tile'))}</div>` : nothing}
      ${groups.filter(Boolean).map(group => html`<h3>${t(group)}</h3>${rows(group)}`)}`
  }

  private pinsHead() {
    return html`
      <h3 class="d-flex align-items-center justify-content-between m-0">
        ${t('Pinned')}
        <button
          class="btn btn-link btn-sm justify-content-end px-0"
          @click=${() => {
            // Who came to pin goes back.
            if (this.options.isPinning) this.close()
            else this.isPinning = !this.isPinning
          }}
        >
          ${this.isPinning ? t('Done') : t('Change')}
        </button>
      </h3>
      ${this.pinsHint()}`
  }

  /**
   * The second hint goes as soon as menuSorting has an entry.
   */
  private pinsHint() {
    if (this.isPinning) return html`<small>${t('Tap what you need often.')}</small>`
    if (sessionVars.menuSorting?.length) return nothing
    return html`<small>${t('What you pin appears here and on the home page.')}</small>`
  }

  /**
   * Gives a toggle while pinning, a plain button for an entry without a route, and a link for the
   * others. A className means a tile, which leaves out the description.
   */
  private row(entry: MenuEntry, className = '') {
    const route = routeOf(entry)
    const { about } = entry
    const label = entryLabel(entry)
    const content = html`${entry.icon}${about && !className ? html`<span class="py-1"><span class="d-block">${label}</span> <small>${t(about)}</small></span>` : label}`
    if (this.isPinning) {
      const isOn = isPinned(entry.trigger)
      return html`<button aria-pressed=${isOn} @click=${() => this.togglePin(entry)}>
        ${content}${isOn ? html`<i class="bi bi-pin-angle-fill ms-auto"></i>` : html`<i class="bi bi-pin-angle ms-auto"></i>`}
      </button>`
    }
    const isCurrent = isCurrentEntry(entry)
    const classes = `${className} ${isCurrent ? 'fw-semibold' : ''}`
    if (!route)
      return html`<button class=${classes} aria-current=${isCurrent} @click=${() => launch(entry.trigger)}>${content}</button>`
    return html`<a
      class=${classes}
      aria-current=${isCurrent ? 'page' : 'false'}
      href="#${route}"
      @click=${launchFrom(entry.trigger)}
    >
      ${content}
      ${entryCount(entry)}
    </a>`
  }
}
