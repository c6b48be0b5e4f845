/*
 * Lets users choose which modules their menu shows, with a search over the list. Fetched brings
 * the modules, isFound narrows them by the typed text, and each switch saves through
 * changeValueOfMenuItem. That method also updates the flags in sessionVars, so the session holds
 * the new choice without asking the server again.
 */
import { repeat } from 'lit/directives/repeat.js'
import { inOneLine } from '#base/lines'
import { holding } from '#base/plainText'
import { sessionVars } from '#base/vars'
import { offeredBy } from '#features/home/menu/entries'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { emptyState, Fetched } from '#ui/states'
import { switchRow } from '#ui/switchRow'
import { getMenuItemList, type MenuItem, updateMenuItem } from './settings.server'

/** What else leaves the menu with it. */
function alsoPutAway({ code, name }: MenuItem) {
  // One flag can offer several entries; the module's own name is taken out after translation, as
  // the labels are compared in the user's language. Attendance thus gets "Also Regularize", and a
  // module with nothing else gets no such line.
  const names = inOneLine(...offeredBy(code).filter(label => label !== t(name)))
  return names && t('Also {names}', { names })
}

/** The parts of the app that the user wants to see. */
export default class SetupModule extends View {
  /**
   * Kept as typed; just the count of characters ignores outer spaces, so "t " counts as one and
   * shows all rows.
   */
  @state() private searched = ''
  private modules = new Fetched(this, getMenuItemList)

  /** From two characters on only the rows with the text are shown. */
  private isFound = (module: MenuItem) =>
    this.searched.trim().length < 2 || holding(this.searched)(inOneLine(t(module.name), alsoPutAway(module)))

  private async changeValueOfMenuItem(module: MenuItem, isActive: boolean) {
    // If the server refuses, this throws and neither the row nor the session's flags change.
    await updateMenuItem({ code: module.code, isActive })
    module.isActive = isActive
    // Replaced by a copy with one flag changed, so the others stay: turning Travel off sets Travel
    // to 'N'.
    sessionVars.pageNavigationObject = {
      ...sessionVars.pageNavigationObject,
      [module.code]: isActive ? 'Y' : 'N',
    }
    this.requestUpdate()
  }

  /**
   * Rows are keyed by code and name, so while the search narrows the list a switch keeps its own
   * element and doesn't pass it on to another module. A search without a hit and a company without
   * modules get different empty states.
   */
  override render() {
    return html`
      <main class="app-main">
        <div class="search mb-3">
          <i class="bi bi-search"></i>
          <input
            class="form-control"
            type="search"
            placeholder=${t('Search')}
            aria-label=${t('Search')}
            .value=${this.searched}
            @input=${(event: Event) => {
              this.searched = (event.target as HTMLInputElement).value
            }}
          />
        </div>
        ${this.modules.show(
          modules => {
            const found = modules.filter(this.isFound)
            return found.length
              ? html`<div class="list-group">
                  ${repeat(
                    found,
                    ({ code, name }) => `${code} ${name}`,
                    module =>
                      switchRow({
                        label: t(module.name),
                        detail: alsoPutAway(module),
                        isOn: module.isActive,
                        onChange: isOn => this.changeValueOfMenuItem(module, isOn),
                      }),
                  )}
                </div>`
              : emptyState({ icon: icon('search'), title: t('No module has this name') })
          },
          { empty: { icon: icon('grid'), title: t('No modules to choose from') } },
        )}
      </main>`
  }
}
