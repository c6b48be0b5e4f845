/*
 * Shows the user's badges, counted from the invites that they sent for feedback, and links to the
 * page on which to ask for more. The invites load when the view is made, and their show method
 * chooses between the counts and the empty state. That state explains how badges come about, so
 * the link below it is the natural next step.
 */
import { trackView } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { badgeCounts } from '../peers/badgeCounts'
import { openPeersFeedback } from '../peers/openPeersFeedback'
import { getMyInvitesStatus } from '../peers/peers.server'
import { dashboardLinks } from './entryList'

/** The badges that colleagues have given the user, and the way to ask for more. */
export default class PmsBadges extends View {
  private invites = new Fetched(this, getMyInvitesStatus)

  override init() {
    trackView('PMS')
  }

  override render() {
    return html`<main class="app-main stack">
      ${this.invites.show(
        invites => html`<section class="card card-body" aria-label=${t('Badges from your peers')}>
          ${badgeCounts(invites)}
        </section>`,
        {
          empty: {
            icon: icon('award'),
            title: t('No badges yet'),
            text: t('Colleagues whom you ask for feedback can give you a badge.'),
          },
        },
      )}
      ${dashboardLinks([{ label: "Peers' feedback", icon: icon('people'), lead: openPeersFeedback }])}
    </main>`
  }
}
