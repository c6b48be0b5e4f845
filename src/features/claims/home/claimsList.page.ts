import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'
import { navigate } from '#frame/pages'
import { html, t } from '#frame/view'
import { categories } from '../core/types.server'
import { ClaimsHome } from './claimsHome'

function applyNow() {
  sessionVars.newClaim = undefined
  navigate('claimForm/ctc')
}

/** Its translations are filed under the old text. */
const ctcTitle = () => t('CtC Claims view').replace('CtC Claims view', 'CTC Claims')

const claimCTC = () => html`
  <section class="card state">
    <span class="icon"><i class="bi bi-receipt"></i></span>
    <h2>${ctcTitle()}</h2>
    <button class="btn btn-primary" @click=${applyNow}>${t('Apply Now')}</button>
  </section>`

/** "New Claims". In the second generation a CTC claim is made on pages of its own. */
export default class ClaimsList extends ClaimsHome {
  protected readonly hasYears = false

  protected hasOwnForm() {
    return true
  }

  protected override typesOf(CategoryId: string) {
    return settings.isSelvaneCustomer && CategoryId === categories.ctc
      ? claimCTC()
      : super.typesOf(CategoryId)
  }
}
