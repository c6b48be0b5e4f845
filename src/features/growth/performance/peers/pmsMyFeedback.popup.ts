/*
 * Shows the badge counts for the invitations handed to it in a sheet and loads nothing itself.
 */
import { t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { badgeCounts } from './badgeCounts'
import type { SentInvite } from './peers.server'

export default class MyFeedback extends View<{ invites: SentInvite[] }> {
  override render() {
    return sheet(this, { title: t('My feedback'), body: badgeCounts(this.options.invites) })
  }
}
