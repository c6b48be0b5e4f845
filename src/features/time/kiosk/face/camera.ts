import { every } from '#base/scope'
import { fitPhoto } from '#device/fitPhoto'
import { tellCameraTrouble } from '#device/refusal'
import type { AnyView } from '#frame/view'

/** The kiosk's camera: its picture stands in the view's `video`. */
export class Camera {
  /** The facing mode: "user" or "environment". */
  cameraFacing = localStorage.getItem('cameraFacing') ?? 'user'
  #faceCapturingMedia?: MediaStream
  /** It was allowed: where it stops by itself, it is opened anew. */
  #isWanted = false
  readonly #host: AnyView

  constructor(host: AnyView) {
    this.#host = host
  }

  get isOn() {
    return !!this.#faceCapturingMedia?.active
  }

  /** Its first picture comes a moment after it is on. */
  get hasPicture() {
    return this.isOn && !!this.video?.videoWidth
  }

  get video() {
    return this.#host.querySelector('video')!
  }

  /** Keeps the camera open as long as the view is there. */
  watch() {
    every(10_000, () => this.#isWanted && !this.isOn && this.initUserVideo(), this.#host.signal)
  }

  async initUserVideo() {
    this.#closeCapturingUserVideo()
    try {
      const video = { facingMode: this.cameraFacing }
      const media = await navigator.mediaDevices.getUserMedia({ audio: false, video })
      this.#closeCapturingUserVideo()
      this.#faceCapturingMedia = media
      if (this.#host.signal.aborted) return this.#closeCapturingUserVideo()
      this.#isWanted = true
      this.#host.requestUpdate()
      this.video.srcObject = media
      this.video.onloadeddata = () => this.#host.requestUpdate()
      await this.video.play()
    } catch (error) {
      if ((error as Error).name !== 'NotAllowedError') return
      this.#isWanted = false
      await tellCameraTrouble(error)
    }
  }

  #closeCapturingUserVideo() {
    for (const track of this.#faceCapturingMedia?.getTracks() ?? []) track.stop()
    this.#faceCapturingMedia = undefined
    this.#host.requestUpdate()
  }

  turnOff() {
    this.#isWanted = false
    this.#closeCapturingUserVideo()
  }

  switchCamera() {
    this.cameraFacing = this.cameraFacing === 'user' ? 'environment' : 'user'
    localStorage.setItem('cameraFacing', this.cameraFacing)
    return this.initUserVideo()
  }

  /** The picture of this moment, or that of whoever was seen, as large as the camera gives it. */
  async takePicture(seen?: HTMLCanvasElement): Promise<Blob> {
    const picture =
      seen && (await new Promise<Blob | null>(resolve => seen.toBlob(resolve, 'image/jpeg', 0.6)))
    return picture ?? fitPhoto(this.video, { quality: 60 })
  }
}
