import { html, nothing } from '#frame/view'
import { actionRow } from '#ui/actionRow'
import { icon } from '#ui/icon'
import { hasDigitalId, launchKelvoIDFromBanner } from './digitalId'

/** Leads to the user's digital identity card, where the company gives them one. */
export const idBanner = () =>
  hasDigitalId()
    ? html`<div class="list-group">
        ${actionRow(icon('person-vcard'), 'My ID card', 'Show your digital identity card', launchKelvoIDFromBanner)}
      </div>`
    : nothing
