/*
 * Draws the row that leads to the user's wallet. A missing or empty balance leaves its line out,
 * while the text '0' still shows.
 */
import { openInApp } from '#device/browser'
import { tell } from '#frame/popups'
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { getWalletAddress } from './rewards.server'

/**
 * Asks for the address at each tap and keeps none. An empty one ends in a message instead.
 */
async function navigateTOAdvantageClubPage() {
  const address = await getWalletAddress()
  if (address) return openInApp(address)
  await tell('Your wallet could not be opened.')
}

/** Leads to the site where the user spends reward points. */
export const walletLink = (balance?: string): TemplateResult => html`
  <div class="list-group">
    <button class="list-group-item list-group-item-action" type="button" @click=${navigateTOAdvantageClubPage}>
      <span class="icon"><i class="bi bi-wallet2"></i></span>
      <span><b>${t('My reward wallet')}</b>${balance ? html`<small>${t('Balance')}: ${balance}</small>` : nothing}</span>
      <i class="bi bi-chevron-right"></i>
    </button>
  </div>`
