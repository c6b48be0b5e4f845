import { repeat } from 'lit/directives/repeat.js'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { avatar } from '#ui/person'
import { Fetched } from '#ui/states'
import { foldingCard } from '../shared/foldingCard'
import { mayChange } from '../shared/guard'
import { badges } from '../shared/peerBadges'
import { getInvitesForFeedback, giveFeedbackOnInvite, type ReceivedInvite } from './peers.server'

declare global {
  interface Views {
    othersFeedbackGetInvite: GetInvite
  }
}

/** The invitations that came, to answer with a badge or to reject. */
export default class GetInvite extends View {
  private form = new Form(
    this,
    /** The chosen badge of each invitation. */
    { chosen: {} as Record<string, number | undefined> },
    () => ({}),
    { keepAs: () => 'badges for colleagues' },
  )

  private invites = new Fetched(this, getInvitesForFeedback)

  private choose({ OtherFeedbackID }: ReceivedInvite, badge?: number) {
    this.form.set({ chosen: { ...this.form.values.chosen, [OtherFeedbackID]: badge } })
  }

  private selectBadgeForFeedback(invite: ReceivedInvite, badge: number) {
    if (mayChange('feedback')) this.choose(invite, badge)
  }

  private async giveFeedback(invite: ReceivedInvite) {
    if (!mayChange('feedback')) return
    const badge = this.form.values.chosen[invite.OtherFeedbackID]
    if (!badge) return toastAlert(t('Select a badge first.'))
    await giveFeedbackOnInvite(invite, badge)
    this.settle(invite, t('Your feedback has been sent.'))
  }

  private async showRejectPopup(invite: ReceivedInvite) {
    if (mayChange('feedback') && (await showPopup('rejectInvitePopup', { invite })))
      this.settle(invite, t('Invitation rejected.'))
  }

  private settle(invite: ReceivedInvite, message: string) {
    toastAlert(message)
    this.choose(invite)
    this.invites.value = this.invites.value?.filter(other => other !== invite)
  }

  override render() {
    return this.invites.show(
      all => html`<div class="stack">
        ${repeat(
          all,
          invite => invite.OtherFeedbackID,
          invite => this.card(invite),
        )}
      </div>`,
      {
        empty: {
          icon: icon('envelope-open'),
          title: t('No invitations'),
          text: t('Colleagues who ask for your feedback appear here.'),
        },
      },
    )
  }

  private card(invite: ReceivedInvite) {
    const title = invite.EmployeeName || invite.EmployeeCode
    const badge = ({ id, name }: (typeof badges)[number]) => {
      const isChosen = this.form.values.chosen[invite.OtherFeedbackID] === id
      return html`<button
        class="btn btn-sm flex-column flex-fill gap-0 px-1 ${isChosen ? 'btn-primary' : 'btn-light'}"
        aria-pressed=${isChosen}
        @click=${() => this.selectBadgeForFeedback(invite, id)}
      >
        <i class="bi bi-award"></i>${t(name)}
      </button>`
    }
    return foldingCard(
      { picture: avatar(title), title, detail: invite.Reason, isOpen: true },
      html`
        <div class="d-flex gap-2" role="group" aria-label=${t('Badge')}>${badges.map(badge)}</div>
        <div class="d-flex justify-content-between">
          <button class="btn btn-link" @click=${() => this.showRejectPopup(invite)}>${t('Reject')}</button>
          <button class="btn btn-primary" @click=${() => this.giveFeedback(invite)}>${t('Give feedback')}</button>
        </div>`,
    )
  }
}
