import { sessionVars } from '#base/vars'
import { html, nothing } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { launchKelvoIDFromBanner } from './digitalId'

/** Leads to the user's digital identity card, where the company gives them one. */
export const idBanner = () =>
  sessionVars.kelvoIDConfig === 1 && sessionVars.KelvoIDBannerAllowed
    ? html`<div class="list-group">
        ${actionRow(icon('person-vcard'), 'My ID card', 'Show your digital identity card', launchKelvoIDFromBanner)}
      </div>`
    : nothing
