/*
 * Draws a card for each received invitation, with a form of its own that holds the chosen badge.
 * Choosing a badge only changes that form; a second button sends it, and rejecting goes through a
 * popup instead. Both ways end in `settle`, which tells the owner of the list to drop the
 * invitation. Each change first passes `mayChange('feedback')`.
 */
import { repeat } from 'lit/directives/repeat.js'
import { showPopup } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { faultText } from '#ui/field'
import { Form } from '#ui/form'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import type { Fetched } from '#ui/states'
import { foldingCard } from '../shared/foldingCard'
import { formEach } from '../shared/formEach'
import { mayChange } from '../shared/guard'
import { badges } from '../shared/peerBadges'
import { giveFeedbackOnInvite, type ReceivedInvite } from './peers.server'

/**
 * The list comes as a Fetched, since `show` draws the empty state as well as the cards.
 */
interface Options {
  invites: Fetched<ReceivedInvite[]>
  onSettled: (invite: ReceivedInvite) => void
}

/** The invitations that came, to answer with a badge or to reject. */
export default class GetInvite extends View<Options> {
  /** The answer that is being given to an invitation. */
  private answerTo = formEach(id => {
    // Badge 0 stands for no choice: `!0` is true and yields the message, while a chosen id of 3
    // yields false, which is no fault.
    const faultsOf = ({ badge }: { badge: number }) => ({ badge: !badge && 'Select a badge first.' })
    // The id in the name keeps the answers to different invitations apart. A kept choice outlasts
    // a change of tab, which takes this view away.
    return new Form(this, { badge: 0 }, faultsOf, { keepAs: () => `badge for ${id}` })
  })

  /**
   * A later choice replaces the earlier one: Silver and then Gold leaves only Gold to be sent.
   */
  private selectBadgeForFeedback(invite: ReceivedInvite, badge: number) {
    if (mayChange('feedback')) this.answerTo(invite.OtherFeedbackID).set({ badge })
  }

  /**
   * `settle` comes after the awaited send, so if that rejects, the invitation stays in the list.
   */
  private async giveFeedback(invite: ReceivedInvite) {
    if (!mayChange('feedback')) return
    await this.answerTo(invite.OtherFeedbackID).send(({ badge }) => giveFeedbackOnInvite(invite, badge))
    this.settle(invite, t('Your feedback has been sent.'))
  }

  /**
   * The guard stands before the popup, which therefore doesn't even open when feedback may not be
   * changed. A falsy result from the popup leaves the invitation as it is.
   */
  private async showRejectPopup(invite: ReceivedInvite) {
    if (mayChange('feedback') && (await showPopup('rejectInvitePopup', { invite })))
      this.settle(invite, t('Invitation rejected.'))
  }

  /**
   * Clears the answer before the owner removes the invitation, and hands over the same object that
   * came from the list, because the owner finds it by identity.
   */
  private settle(invite: ReceivedInvite, message: string) {
    toastAlert(message)
    this.answerTo(invite.OtherFeedbackID).reset()
    this.options.onSettled(invite)
  }

  override render() {
    // The cards are keyed by invitation, so when one goes, the others keep their own elements
    // instead of taking over those of a neighbour.
    return this.options.invites.show(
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
    const answer = this.answerTo(invite.OtherFeedbackID)
    // The same id marks the group of badges and goes to the fault text, which ties the two
    // together.
    const { id: group, error } = answer.mark('badge')
    const badge = ({ id, name }: (typeof badges)[number]) => {
      const isChosen = answer.values.badge === id
      return html`<button
        class="btn btn-sm flex-column flex-fill gap-0 px-1 ${isChosen ? 'btn-primary' : 'btn-light'}"
        aria-pressed=${isChosen}
        @click=${() => this.selectBadgeForFeedback(invite, id)}
      >
        <i class="bi bi-award"></i>${t(name)}
      </button>`
    }
    return foldingCard(
      { picture: avatar(title, faceOf(invite.EmployeeCode)), title, detail: invite.Reason, isOpen: true },
      html`
        <div class="d-flex gap-2" id=${group} role="group" aria-label=${t('Badge')}>${badges.map(badge)}</div>
        ${faultText(error, group)}
        <div class="d-flex justify-content-between">
          <button class="btn btn-link" @click=${() => this.showRejectPopup(invite)}>${t('Reject')}</button>
          <button class="btn btn-primary" @click=${() => this.giveFeedback(invite)}>${t('Give feedback')}</button>
        </div>`,
    )
  }
}
