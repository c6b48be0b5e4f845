/*
 * Holds the two lists of invitations and draws the one whose tab is open. The sent side gets the
 * plain list plus a callback that loads it again after an invitation has gone out. The received
 * side gets the whole Fetched, and reports each settled invitation so that it can be taken out
 * here.
 */
import { view } from '#frame/slot'
import { html, state, t, View } from '#frame/view'
import { Fetched } from '#ui/states'
import { tabs } from '#ui/tabs'
import { getInvitesForFeedback, getMyInvitesStatus, type ReceivedInvite } from './peers.server'
import { sentInvites } from './sentInvites'

/** The invitations to give feedback: those that the user sends, and those that came. */
export default class OthersFeedback extends View {
  @state() private tab: 'sent' | 'received' = 'sent'

  private invites = new Fetched(this, getMyInvitesStatus, { isAddedTo: true })
  private received = new Fetched(this, getInvitesForFeedback)

  /**
   * Opening a tab loads its list again, so what has changed on the server meanwhile shows up.
   */
  private showTab = (tab: 'sent' | 'received') => {
    this.tab = tab
    if (tab === 'sent') this.invites.load()
    else this.received.load()
  }

  private settle = (invite: ReceivedInvite) => {
    // Compares object identity: the invitation must be the very object from this list, not a copy
    // of it.
    this.received.value = this.received.value?.filter(other => other !== invite)
    this.requestUpdate()
  }

  /**
   * With 0 received invitations `length || undefined` gives undefined, just as before the list has
   * come.
   */
  override render() {
    return html`<main class="app-main">
      ${tabs({
        label: t('Invitations'),
        value: this.tab,
        choices: [
          { value: 'sent', label: t('Send invites') },
          {
            value: 'received',
            label: t('Received invites'),
            count: this.received.value?.length || undefined,
          },
        ],
        onChange: this.showTab,
      })}
      ${
        this.tab === 'sent'
          ? html`${view('othersFeedbackSendInvite', { invites: this.invites.value, onSent: this.invites.load })}
            ${sentInvites(this.invites)}`
          : view('othersFeedbackGetInvite', { invites: this.received, onSettled: this.settle })
      }
    </main>`
  }
}
