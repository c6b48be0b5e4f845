import { html, LitElement, nothing } from 'lit'
import { header } from './header'
import { openMenu } from './menu'
import { backButtonHandler, currentPage, navigate, type Searchable } from './pages'
import { view } from './slot'
import { language, t } from './translate'

class HeaderBar extends LitElement {
  constructor() {
    super()
    header.watch(this)
    language.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  private get page() {
    return currentPage() as Partial<Searchable> | undefined
  }

  private search(event: SubmitEvent) {
    event.preventDefault()
    const field = (event.target as HTMLFormElement).querySelector('input')!
    if (field.value) this.page?.search?.(field.value)
    field.blur()
  }

  private cancelSearch() {
    header.set({ isSearching: false })
    this.page?.cancelSearch?.()
  }

  private async openSearch() {
    header.set({ isSearching: true })
    await this.updateComplete
    this.querySelector<HTMLInputElement>('#header_search_h')?.focus()
  }

  override render() {
    const shown = header.value
    if (!shown.isShown) return nothing
    return html`
      <header class="app-bar">
        ${
          shown.back
            ? html`<button class="btn btn-icon" aria-label=${t('Back')} @click=${backButtonHandler}>
                <i class="bi bi-arrow-left"></i>
              </button>`
            : nothing
        }
        ${
          shown.menuButton && !shown.bottomMenu
            ? html`<button class="btn btn-icon" aria-label=${t('Menu')} @click=${openMenu}>
                <i class="bi bi-list"></i>
              </button>`
            : nothing
        }
        ${shown.isSearching ? this.searchBox() : this.titleAndButtons()}
      </header>`
  }

  private searchBox() {
    return html`
      <form class="search flex-fill" role="search" @submit=${this.search}>
        <i class="bi bi-search"></i>
        <input
          class="form-control"
          id="header_search_h"
          type="search"
          enterkeyhint="search"
          placeholder=${header.value.placeholder || t('Search')}
          aria-label=${header.value.placeholder || t('Search')}
        />
      </form>
      <button class="btn btn-icon" aria-label=${t('Close search')} @click=${this.cancelSearch}>
        <i class="bi bi-x-lg"></i>
      </button>`
  }

  private titleAndButtons() {
    const { title, search, bell, pendingActions, giveBadge } = header.value
    return html`
      <h1>${title}</h1>
      ${
        giveBadge
          ? html`<button class="btn btn-icon" aria-label=${t('Give badge')} @click=${() => navigate('allocateMedal')}>
              <i class="bi bi-award"></i>
            </button>`
          : nothing
      }
      ${
        search
          ? html`<button class="btn btn-icon" aria-label=${t('Search')} @click=${this.openSearch}>
              <i class="bi bi-search"></i>
            </button>`
          : nothing
      }
      ${
        bell
          ? html`<button
              class="btn btn-icon"
              aria-label=${pendingActions ? `${t('Pending Actions')}, ${pendingActions}` : t('Pending Actions')}
              @click=${() => navigate('approvals')}
            >
              <i class="bi bi-bell"></i>${pendingActions ? html`<span class="count">${pendingActions}</span>` : nothing}
            </button>`
          : nothing
      }`
  }
}

customElements.define('hr-header-bar', HeaderBar)

class BottomBar extends LitElement {
  constructor() {
    super()
    header.watch(this)
  }

  protected override createRenderRoot() {
    return this
  }

  override render() {
    return header.value.isShown && header.value.bottomMenu ? view('bottomMenu') : nothing
  }
}

customElements.define('hr-bottom-bar', BottomBar)
