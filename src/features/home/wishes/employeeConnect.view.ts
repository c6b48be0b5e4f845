/*
 * Draws the greetings at home: a choice of days and a strip of colleagues, where a tap calls
 * greet. The rows, their error and further pages come from occasionsFor, and isOpen decides
 * whether the section shows at all.
 */
import { ref } from 'lit/directives/ref.js'
import { trackView } from '#device/analytics'
import { html, nothing, t, View } from '#frame/view'
import { section } from '#ui/section'
import { coming, failedState } from '#ui/states'
import { greet, hasWishes, isToday, occasion, occasionsFor, showAllWishes, timeline } from './occasions'

/** Colleagues who celebrate, and a tap to wish them; nothing on a day when nobody does. */
export default class EmployeeConnect extends View {
  private wishes = occasionsFor(this)
  /** From then on the user may look for other days. */
  private isOpen = false

  override init() {
    trackView('home_employee_connect')
  }

  private get named() {
    return this.wishes.rows.filter(({ EmpName }) => EmpName)
  }

  /**
   * Runs before render, which thus sees the new value at once. It never goes back to false, so the
   * choice of days stays when the user picks a day without celebrations.
   */
  protected override willUpdate() {
    this.isOpen ||= !isToday() || !!this.named.length || !!this.wishes.error
  }

  override render() {
    if (!hasWishes()) return nothing
    // Until then a placeholder stands in while more rows may come, and nothing once there are
    // none.
    if (!this.isOpen) return this.wishes.hasMore ? coming : nothing
    return section(
      {
        title: t('Greetings'),
        hasArrows: this.wishes.rows.length > 3,
        all: { route: 'wishes', onClick: showAllWishes },
      },
      html`${timeline(this)} ${this.people()}`,
    )
  }

  private people() {
    const { error, hasMore } = this.wishes
    const rows = this.named
    // An error replaces the strip only if there is nobody to show; loaded colleagues stay.
    if (error && !rows.length) return failedState(error, this.wishes.load)
    // While more may come, the strip with its loading item is drawn instead, so this is not said
    // too early.
    if (!rows.length && !hasMore)
      return html`<p class="box small" style="min-height: 4rem">${t('No celebrations')}</p>`
    return html`
      <div class="strip cards_h">
        ${rows.map(
          wish =>
            html`<button class="item border-0 text-start" @click=${() => greet(this, wish)}>${occasion(wish)}</button>`,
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
