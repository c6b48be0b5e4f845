import { trackView } from '#device/analytics'
import { navigate } from '#frame/pages'
import { html, View } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { ownCard } from '../staffCards'
import { items } from './items'

/** The kinds of case between the bank and its staff, each with its way on. */
export default class SundriesDashboard extends View {
  override init() {
    trackView('sundries Dashboard')
  }

  override render() {
    return html`<main class="app-main">
      ${ownCard()}
      <div class="list-group">
        ${[...items].map(([code, { icon, title, detail }]) =>
          actionRow(icon, title, detail, () => navigate(`sundriesCommonPageRoute/${code}`)),
        )}
      </div>
    </main>`
  }
}
