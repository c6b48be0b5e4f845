import { textMessages } from '#base/texts'
import { openLiveCamera } from '#device/liveCamera'
import { tellRefusal } from '#device/refusal'
import { askBeforeLoss } from '#frame/entered'
import { tellError } from '#frame/popups'
import { stays } from '#frame/unsent'
import type { AnyView } from '#frame/view'
import { aborted, isAborted } from '#server/errors'

const { errorTitle } = textMessages.messageTitle

const refusals = {
  video: {
    forbidden:
      'The app may not use your camera and microphone. Please allow both in the settings of your phone, then try again.',
    unusable:
      'The camera or the microphone could not be started. Please close other apps that use them, then try again.',
  },
  picture: {
    forbidden:
      'The app may not use your camera. Please allow it in the settings of your phone, then try again.',
    unusable: 'The camera could not be started. Please close other apps that use it, then try again.',
  },
}

/** A popup's use of the camera, and what came of it. Neither outlives the popup. */
export class Capture {
  /** The live picture, while the camera is on. */
  camera?: HTMLVideoElement
  result?: { file: Blob; address: string }
  #use?: AbortController
  readonly #host: AnyView
  readonly #kind: keyof typeof refusals

  constructor(host: AnyView, kind: keyof typeof refusals) {
    this.#host = host
    this.#kind = kind
    host.addController({ hostDisconnected: this.discard })
    askBeforeLoss(host, this)
    stays<Blob>(host, 'capture', {
      isEntered: true,
      get: () => this.result?.file,
      set: file => {
        this.result = { file, address: URL.createObjectURL(file) }
      },
    })
  }

  get isUnsent() {
    return !!this.result
  }

  letGo() {
    this.discard()
  }

  /** The camera is on, or on its way. */
  get isRunning() {
    return !!this.#use
  }

  /**
   * Turns the camera on while `take` runs, and keeps what that gives. Its signal ends where the capture is cut short.
   * Whatever goes wrong is told.
   */
  async run(take: (camera: HTMLVideoElement, signal: AbortSignal) => Promise<Blob>) {
    if (this.#use) return
    this.#use = new AbortController()
    const { signal } = this.#use
    this.#host.requestUpdate()
    try {
      const onLost = this.#interrupt
      this.camera = await openLiveCamera({ hasSound: this.#kind === 'video', onLost }, signal)
      this.#host.requestUpdate()
      // Not before: the phone's question for the permission may hide the app too.
      document.addEventListener('visibilitychange', () => document.hidden && this.#interrupt(), { signal })
      if (document.hidden) throw aborted()
      const file = await take(this.camera, signal)
      if (signal.aborted) return
      this.discard()
      this.result = { file, address: URL.createObjectURL(file) }
    } catch (error) {
      if (signal.aborted) return
      if (isAborted(error)) return this.#interrupt()
      this.discard()
      const { forbidden, unusable } = refusals[this.#kind]
      if ((error as Error).name === 'NotAllowedError') await tellRefusal(forbidden, errorTitle)
      else await tellError(unusable)
    }
  }

  /** Turns camera and microphone off, and drops what was taken. */
  discard = () => {
    this.#use?.abort()
    if (this.result) URL.revokeObjectURL(this.result.address)
    this.#use = this.camera = this.result = undefined
    this.#host.requestUpdate()
  }

  #interrupt = () => {
    this.discard()
    tellError('The camera was interrupted, and nothing was kept. Please start again.')
  }
}
