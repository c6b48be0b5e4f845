/*
 * Lets the user pick a colleague and a reason and sends the invitation. Colleagues and reasons
 * load separately, each with its own line for a failure. The invitations already sent are handed
 * in by the owner and serve to refuse a second one to the same colleague. After sending, the form
 * is emptied and `onSent` lets the owner renew its list.
 */
import { isOwnCode } from '#base/identity'
import { toastAlert } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { asGiven } from '#server/read'
import { select } from '#ui/choices'
import { Form, submitting } from '#ui/form'
import { avatar, faceOf } from '#ui/person'
import { type Entry, searchField } from '#ui/searchList'
import { Fetched, failedLine } from '#ui/states'
import { getMyUniverseEmployees } from '../shared/colleagues.server'
import { mayChange } from '../shared/guard'
import {
  choosable,
  getInviteReasons,
  needsReason,
  type SentInvite,
  sendInviteForFeedback,
} from './peers.server'

export default class SendInvite extends View<{ invites?: SentInvite[]; onSent: () => void }> {
  private colleagues = new Fetched(this, getMyUniverseEmployees)
  private reasons = new Fetched(this, getInviteReasons)
  /**
   * A value of false or undefined is no fault. While the reasons haven't come, `needsReason` takes
   * undefined for an empty list and returns true, so a reason is asked for. If they came without
   * any ids, nothing could be selected, and none is demanded.
   */
  private form = new Form(
    this,
    { peer: undefined as Entry | undefined, reason: '' },
    ({ peer, reason }) => ({
      peer: peer ? this.isInvited(peer) && 'You have already invited this colleague.' : 'Select a colleague.',
      reason: !reason && needsReason(this.reasons.value) && 'Select a reason.',
    }),
    // The other invitations take this view's place while they are looked at.
    { keepAs: () => 'invitation' },
  )

  /**
   * Case doesn't count: "e1002" and "E1002" are the same colleague. As long as the invitations are
   * not there, the result is undefined and raises no fault.
   */
  private isInvited({ value }: Entry) {
    const code = String(value).toLowerCase()
    return this.options.invites?.some(invite => invite.FeedbackProviderEmployeeCode.toLowerCase() === code)
  }

  /**
   * The order matters: only after the awaited send are the entries cleared, success told and the
   * list renewed, so a rejected send keeps what was entered.
   */
  private send = async () => {
    if (!mayChange('feedback')) return
    await this.form.send(({ peer, reason }) =>
      sendInviteForFeedback(String(peer?.value), asGiven(reason, this.reasons.value)),
    )
    this.form.reset()
    toastAlert(t('Invitation sent.'))
    this.options.onSent()
  }

  override render() {
    // Users can't ask themselves, so their own entry is left out of the choices.
    const peers = this.colleagues.value?.filter(({ value }) => !isOwnCode(value))
    return html`
      <form class="card card-body form" novalidate @submit=${submitting(this.send)}>
        <h2>${t('Ask a colleague for feedback')}</h2>
        ${searchField({
          label: t('Colleague'),
          choices: peers,
          picture: ({ label, value }) => avatar(label, faceOf(`${value}`)),
          noMatch: t('Nobody found'),
          ...this.form.bind('peer'),
        })}
        ${failedLine(this.colleagues, t('Your colleagues did not load'))}
        ${select({ label: t('Reason'), empty: t('Select'), choices: choosable(this.reasons.value), ...this.form.bind('reason') })}
        ${failedLine(this.reasons, t('The reasons did not load'))}
        <button class="btn btn-primary">${t('Send invite')}</button>
      </form>`
  }
}
