/*
 * Shows the camera's picture in a dialog and closes it with the text of the first code found, or
 * with what the user typed. Once the camera runs, one look follows another until a code is found
 * or the view's signal aborts. Without a camera the dialog stays open, with a message in place of
 * the video.
 */
import { after } from '#base/scope'
import type { ScanOptions } from '#device/hardware'
import { tellCameraTrouble } from '#device/refusal'
import { html, nothing, state, t, View } from '#frame/view'
import { field } from '#ui/field'
import { sheet } from '#ui/sheet'
import { findCode } from './detector'

/** Reads a code from the camera's picture, or takes what may be typed in its place. */
export default class ScanCode extends View<{ title: string } & ScanOptions, string> {
  @state() private hasCamera = true
  @state() private typed = ''

  override async init() {
    const video = this.querySelector('video')!
    try {
      const facingMode = this.options.isFront ? 'user' : 'environment'
      const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode } })
      const stop = () => {
        for (const track of stream.getTracks()) track.stop()
      }
      // The dialog may be closed while the permission is still being asked for. The abort event
      // has then already passed, so a listener alone would leave the camera on.
      if (this.signal.aborted) return stop()
      this.signal.addEventListener('abort', stop)
      video.srcObject = stream
      await video.play()
      await this.look(video)
    } catch (error) {
      this.hasCamera = false
      if ((error as Error).name === 'NotAllowedError') tellCameraTrouble(error)
    }
  }

  private async look(video: HTMLVideoElement): Promise<void> {
    const code = await findCode(video)
    if (this.signal.aborted) return
    // The next look is set 150 ms after this one has ended, so two never run at once.
    if (code) this.close(code)
    else after(150, () => this.look(video), this.signal)
  }

  private submit() {
    const code = this.typed.trim()
    if (code) this.close(code)
  }

  override render() {
    // This typed is the label of the field and decides whether there is one; this.typed is what
    // was entered.
    const { title, typed } = this.options
    return sheet(this, {
      title,
      onSubmit: () => this.submit(),
      body: html`
        ${
          this.hasCamera
            ? html`<video class="w-100 rounded-4" muted playsinline></video>
                <p class="text-center">${t('Hold the code in front of the camera')}</p>`
            : html`<p>${t(typed ? 'No camera is available. Type the code instead.' : 'No camera is available. This code can only be scanned.')}</p>`
        }
        ${
          typed
            ? field({
                id: 'scanned_code',
                label: typed,
                value: this.typed,
                onInput: value => {
                  this.typed = value
                },
              })
            : nothing
        }`,
      foot: this.typed.trim()
        ? html`<button class="btn btn-primary">${t('Use this code')}</button>`
        : undefined,
    })
  }
}
