/*
 * Shows the camera's live picture in a popup, takes a still from it and closes with that file, or
 * with undefined on cancel. It moves between two screens: `start` opens a camera for the live one,
 * `take` turns the camera off and shows the still, and `start` leads back from there. Both go
 * through `drop`, so the old camera and the old picture's address are let go before the new state
 * is set. `#use` and `live` together tell whether the camera is off, opening or on, and
 * `followWindow` relies on that.
 */
import './camera.css'
import { oneAtATime } from '#base/oneAtATime'
import { settings } from '#base/settings'
import { choosePhoto } from '#device/chosenFiles'
import { fitPhoto } from '#device/fitPhoto'
import type { PhotoChoice } from '#device/hardware'
import { openLiveCamera } from '#device/liveCamera'
import { tellCameraTrouble } from '#device/refusal'
import { onBack } from '#frame/back'
import { html, nothing, state, t, View } from '#frame/view'

/** Takes a picture as a phone's own camera does. */
export default class Camera extends View<PhotoChoice, File> {
  override className = 'camera'
  /** What the camera sees, while it is on. */
  @state() private live?: HTMLVideoElement
  @state() private taken?: { file: File; address: string }
  @state() private isFront = false
  @state() private canTurn = false
  #use?: AbortController

  override init() {
    this.dataset.bsTheme = 'dark'
    this.ariaLabel = t('Take a photo')
    this.isFront = !!this.options.front
    document.addEventListener('visibilitychange', this.followWindow, { signal: this.signal })
    onBack(this.goBack, this.signal, this)
    this.start()
  }

  override onClose() {
    // Only the address goes: the file that was handed to `close` stays usable.
    this.drop()
  }

  /** Turns the camera off, and lets the picture go. */
  private drop() {
    this.#use?.abort()
    if (this.taken) URL.revokeObjectURL(this.taken.address)
    this.#use = this.live = this.taken = undefined
  }

  private start = async () => {
    this.drop()
    // Set without `live`, this marks a camera that is still opening; `drop` empties both.
    this.#use = new AbortController()
    // Kept in a constant, since a later `start` puts another controller into `#use`, and the catch
    // below must ask about its own attempt.
    const { signal } = this.#use
    try {
      const facing = this.isFront ? 'user' : 'environment'
      const live = await openLiveCamera({ facing, isSharp: true, onLost: this.followWindow }, signal)
      this.live = live
      // Asked only once a camera is on, since browsers may hold devices back from a page that has
      // no permission yet.
      const devices = await navigator.mediaDevices.enumerateDevices()
      this.canTurn = devices.filter(({ kind }) => kind === 'videoinput').length > 1
    } catch (error) {
      // An attempt that `drop` has ended is no trouble to tell: without this, switching sides
      // while a camera opens could close the popup.
      if (signal.aborted) return
      this.close(await this.without(error))
    }
  }

  /** A desktop may have no camera, or a page no access to it: there a file does as well. */
  private async without(error: unknown) {
    const hasNone = !navigator.mediaDevices || (error as Error).name === 'NotFoundError'
    // What can't be taken has been told.
    if (hasNone && !settings.isDeviceReady) return choosePhoto(this.options).catch(() => undefined)
    // Nothing is returned here, so the popup closes without a picture.
    await tellCameraTrouble(error)
  }

  /** Nobody films in the background. Who comes back goes on. */
  private followWindow = () => {
    // The phone's question for the permission may hide the app, too.
    if (document.hidden) {
      // A camera that is still opening has no `live` and is left alone. One that is on goes off,
      // and the emptied `#use` lets the return start it anew.
      if (this.live) this.drop()
    } else if (!this.taken && (this.live || !this.#use)) this.start()
  }

  private goBack = () => {
    // Read first, since `start` empties `taken` before it waits for anything. True means that the
    // press was used up by going from the still to the camera.
    const hasTaken = !!this.taken
    if (hasTaken) this.start()
    return hasTaken
  }

  private turn = () => {
    this.isFront = !this.isFront
    this.start()
  }

  private take = oneAtATime(async () => {
    const file = await fitPhoto(this.live!, this.options)
    // Once the popup has closed, no later `drop` would revoke the address made below.
    if (this.signal.aborted) return
    // Must come before the new picture is set, since it empties `taken` as well.
    this.drop()
    this.taken = { file, address: URL.createObjectURL(file) }
  })

  override render() {
    const { live, taken } = this
    if (taken)
      return html`
        <img class="camera-picture" src=${taken.address} alt=${t('Your photo')} />
        <div class="camera-foot">
          <button class="btn btn-light" @click=${this.start}>${t('Take again')}</button>
          <button class="btn btn-primary" @click=${() => this.close(taken.file)}>${t('Use photo')}</button>
        </div>`
    return html`
      <div class="camera-picture ${this.isFront ? 'is-mirrored' : ''}" role="img" aria-label=${t('Your camera')}>${live}</div>
      <div class="camera-foot">
        <button class="btn btn-link" @click=${() => this.close()}>${t('Cancel')}</button>
        <button class="camera-button" aria-label=${t('Take the photo')} ?disabled=${!live} @click=${this.take}></button>
        <span>
          ${
            this.canTurn
              ? html`<button class="btn btn-light btn-icon" aria-label=${t('Switch the camera')} @click=${this.turn}>
                  <i class="bi bi-arrow-repeat"></i>
                </button>`
              : nothing
          }
        </span>
      </div>`
  }
}
