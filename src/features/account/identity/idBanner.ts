import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { launchKelvoIDFromBanner } from './digitalId'

/** Leads to the user's digital identity card, where the company gives them one. */
export const idBanner = () =>
  sessionVars.kelvoIDConfig === 1 && sessionVars.KelvoIDBannerAllowed
    ? html`<div class="list-group">
        <button class="list-group-item list-group-item-action" @click=${launchKelvoIDFromBanner}>
          <span class="icon"><i class="bi bi-person-vcard"></i></span>
          <span><b>${t('My ID card')}</b><small>${t('Your identity card, at hand')}</small></span>
          <i class="bi bi-chevron-right"></i>
        </button>
      </div>`
    : nothing
