import { ref } from 'lit/directives/ref.js'
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { track, trackView, whoAndWhen } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { section } from '#ui/section'
import { failedState } from '#ui/states'
import { greet, occasion, occasionsFor, timeline } from './occasions'

declare global {
  interface Views {
    employeeConnect: EmployeeConnect
  }
  interface SessionVars {
    /** Whence the greetings page was opened. */
    viewAllSource: string
  }
}

/** Colleagues who celebrate, and a tap to wish them. */
export default class EmployeeConnect extends View {
  private wishes = occasionsFor(this)

  override init() {
    trackView('home_employee_connect')
  }

  override render() {
    if (settings.isSelvaneCustomer && sessionVars.pageNavigationObject?.EmployeeConnect !== 'Y')
      return nothing
    return section(
      {
        title: t('Wishes'),
        hasArrows: this.wishes.rows.length > 3,
        all: {
          route: 'wishes',
          onClick: () => {
            sessionVars.viewAllSource = 'home'
            track('wishes', 'wishes_all_click', `Wishes view all on home page clicked by ${whoAndWhen('-')}`)
          },
        },
      },
      html`${timeline(this)} ${this.people()}`,
    )
  }

  private people() {
    const { error, hasMore } = this.wishes
    const rows = this.wishes.rows.filter(({ EmpName }) => EmpName)
    if (error && !rows.length) return failedState(error, this.wishes.load)
    if (!rows.length && !hasMore)
      return html`<p class="box small" style="min-height: 4rem">${t('Nobody to congratulate')}</p>`
    return html`
      <div class="strip cards_h">
        ${rows.map(
          wish =>
            html`<button class="item border-0 text-start" @click=${() => greet(wish)}>${occasion(wish)}</button>`,
        )}
        ${
          hasMore
            ? html`<div class="item placeholder-glow" role="status" aria-label=${t('Loading')} ${ref(this.wishes.spinner)}>
                <span class="avatar placeholder"></span>
                <span>
                  <b class="placeholder" style="width: 9rem"></b><small class="placeholder placeholder-sm" style="width: 5rem"></small>
                </span>
              </div>`
            : nothing
        }
      </div>`
  }
}
