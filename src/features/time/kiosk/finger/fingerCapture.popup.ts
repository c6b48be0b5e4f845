import { after } from '#base/scope'
import { textMessages } from '#base/texts'
import type { FingerAnswer, FingerReply } from '#device/hardware'
import { hardware } from '#device/hardware'
import { html, t, View } from '#frame/view'

/** What came of it: the reader's last reply, or why there is none. */
type Reading = FingerReply | 'noDevice' | 'stopped' | 'unread'

/** How long a finger may take, in ms. */
const patience = 30_000

/** Asks for a finger and reads it, or compares it with a stored one. */
export default class FingerCapture extends View<{ stored?: string }, Reading> {
  override className = 'modal show d-block'

  override async init() {
    after(patience, () => this.close('unread'), this.signal)
    const onError = ({ message }: { message: string }) =>
      this.close(/^(AutoCapture: )?No Device Connected$/.test(message) ? 'noDevice' : 'stopped')
    const onAnswer: FingerAnswer = (reply, error) => {
      if (error) onError(error)
      else if (reply && reply.errormsg !== 'Preview') this.close(reply)
    }
    const { reader } = await hardware.fingerReader()
    const { stored } = this.options
    const started = stored
      ? reader!.matchiso({ isotemplate: stored }, onAnswer)
      : reader!.autocapture({ mode: 'autocapture' }, onAnswer)
    started.catch(onError)
  }

  override render() {
    const message = t(textMessages.messages.placeFingerBio)
    this.ariaLabel = message
    return html`
      <div class="modal-dialog modal-dialog-centered">
        <div class="modal-content state" role="status">
          <span class="icon"><i class="bi bi-fingerprint"></i></span>
          <h2>${message}</h2>
        </div>
      </div>`
  }
}
