/*
 * Draws a sheet with a made-up home page: a bar, a card, a list entry and two buttons. It takes no
 * colours as options; the sample uses the app's ordinary classes and CSS variables, and so follows
 * whatever theme applies to the page when it is opened.
 */
import { html, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'

/** Shows the theme in force on a small page. */
export default class ThemePreview extends View {
  override render() {
    // `inert` keeps the sample's buttons from being clicked or focused, since they have no
    // handlers. The button in the foot lies outside that card and still works.
    return sheet(this, {
      title: t('Preview'),
      body: html`
        <div class="card overflow-hidden" inert>
          <div class="app-bar"><span class="btn btn-icon"><i class="bi bi-list"></i></span><h1>${t('Home')}</h1></div>
          <div class="stack p-3" style="background:var(--ground)">
            <div class="card text-bg-primary p-3"><small>${t('General shift')}</small><b class="big">8:56</b></div>
            <div class="list-group">
              <div class="list-group-item">
                ${avatar('Priya Nair')}<span><b>Priya Nair</b><small>${t('Casual leave, 2 days')}</small></span>
                ${badge('warning', 'Waiting')}
              </div>
            </div>
            <div class="d-flex gap-2">
              <span class="btn btn-light flex-fill">${t('Reject')}</span
              ><span class="btn btn-primary flex-fill">${t('Approve')}</span>
            </div>
          </div>
        </div>`,
      foot: html`<button class="btn btn-light w-100" @click=${() => this.close()}>${t('Cancel')}</button>`,
    })
  }
}
