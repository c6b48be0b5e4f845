/*
 * Photographs whoever stands before the device's camera, sends the picture with the visit's id and
 * any known position to the server, then shows and speaks the answer. A capture starts from the
 * button or from a repeating look at the video, which goes ahead when the current visit is
 * unserved and not in doubt. Both paths meet in captureImage, where isCapturing holds back the
 * next capture and waiting remembers whose answer is due. When another visit begins, both are
 * cleared, so a late answer still joins the list of captures but is neither spoken nor shown as
 * the latest.
 */
import './faceKiosk.css'
import { now } from '#base/clock'
import { getCompanyCode } from '#base/identity'
import { after } from '#base/scope'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { trackView } from '#device/analytics'
import { getDeviceInformation } from '#device/information'
import { addressOf, type Point } from '#device/places'
import { speak } from '#device/speech'
import { backButtonHandler } from '#frame/back'
import { header } from '#frame/header'
import { tell } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { isAborted, RequestError } from '#server/errors'
import { positionFor } from '#session/position'
import { momentName } from '#ui/dayName'
import { tick } from '#ui/field'
import { longList } from '#ui/longList'
import { Camera } from './camera'
import type { SeenFace } from './detector'
import { markFaceAttendance } from './face.server'
import { type Visit, Visits } from './visits'

interface Capture {
  /** The picture, as an address within the page. */
  objectURL: string
  empName: string
  empCode: string
  /**
   * Spoken, and used to tell whether the person was recognised: 'unknown' where the server gave no
   * name, empty where the request failed.
   */
  name: string
  ts: number
  /** 1: marked. */
  code: number
  msg: string
}

const { messageSubject } = textMessages

/**
 * Shown in place of the server's own wording, and spoken after "Sorry, ", so it has to read well
 * in both.
 */
const unrecognised = 'unable to recognize you, please try again'

const getValidMsg = (message: string) => (/does not match/i.test(message) ? unrecognised : message)

/** The kiosk runs for days: older captures make room. */
const mostCaptures = 200

/** A shared phone or tablet that marks the attendance of whoever stands before its camera. */
export default class FaceAttendanceScanning extends View {
  /** From the start of a capture until its result has been shown. */
  @state() private isCapturing = false
  /** Who waits for the server's answer before the camera. */
  @state() private waiting?: Visit
  @state() private isAutomatic = false
  @state() private hasVoice = true
  @state() private isStarting = false
  /** Who was captured last, and what came of it, while they may read it. */
  @state() private latest?: Pick<Capture, 'empName' | 'msg'>
  /**
   * Newest first. Each entry owns its objectURL, which has to be revoked when the entry is dropped
   * or the page closes.
   */
  @state() private captures: Capture[] = []

  private camera = new Camera(this)
  private visits = new Visits()
  /**
   * Set once the loop of looks has been started, so that switching on again doesn't start a second
   * one.
   */
  private looking?: Promise<unknown>
  private place?: Point
  /**
   * Empty until the address has been looked up; a capture made before then sends it empty.
   */
  private location = ''
  /**
   * Both timers start as functions that do nothing, so they can be stopped before one was ever
   * set.
   */
  private stopNameTimer = () => {}
  private stopReleaseTimer = () => {}

  override init() {
    const { signal } = this
    header.set({ title: t('Face Attendance'), back: true })
    screen.orientation?.unlock?.()
    trackView('FA-scanning', 'faceAttendanceScanning')
    // Full screen can also be left by a key or gesture, and the button reads its state from the
    // document, so the page has to be drawn again.
    document.addEventListener('fullscreenchange', () => this.requestUpdate(), { signal })
    this.camera.watch()
    this.start()
  }

  override onClose() {
    this.camera.turnOff()
    for (const { objectURL } of this.captures) URL.revokeObjectURL(objectURL)
    if (document.fullscreenElement) document.exitFullscreen()
  }

  private start = async () => {
    this.isStarting = true
    try {
      await this.getUserLocation()
      // The page may have been closed while the position was awaited; the camera would then go on
      // after onClose had turned it off.
      if (!this.signal.aborted) await this.camera.initUserVideo()
    } finally {
      // Also after a failure, so that the spinner gives way to the button that starts the camera
      // again.
      this.isStarting = false
    }
  }

  private async getUserLocation() {
    this.place = await positionFor('kiosk')
    if (this.place) this.findAddress(this.place)
  }

  /** The camera needn't wait for this. */
  private async findAddress(place: Point) {
    const address = await addressOf(place).catch(error => {
      // An app on the phone makes the position up.
      if (isAborted(error)) this.camera.turnOff()
      return ''
    })
    this.location = address || 'Address not found for given latitude and longitude'
  }

  /** All of the page, so that messages can still be seen. */
  private switchFullscreen() {
    // Uses nothing of the view, so it can be handed over as a click handler without binding.
    return document.fullscreenElement
      ? document.exitFullscreen()
      : document.documentElement.requestFullscreen()
  }

  private switchAutomatic(isOn: boolean) {
    this.isAutomatic = isOn
    // Switching off leaves the loop running, and its looks then do nothing. A failed start clears
    // the field, so the next switching on tries again.
    this.looking ??= this.detectFaceSetup().catch(() => {
      this.looking = undefined
      this.isAutomatic = false
      return tell(messageSubject.networkError)
    })
  }

  /** Looks for a face again and again, as long as the automatic capture is on. */
  private async detectFaceSetup() {
    // Loaded when the automatic capture is first switched on; capturing by hand does without it.
    const { findFace, prepare } = await import('./detector')
    await prepare()
    const look = async () => {
      // A look that fails counts as one without a face. While in doubt the next look follows at
      // once, otherwise after 250 ms.
      if (this.isAutomatic && this.camera.isOn)
        this.seeFace(await findFace(this.camera.video).catch(() => undefined))
      after(this.visits.isInDoubt ? 0 : 250, look, this.signal)
    }
    await look()
  }

  private seeFace(face?: SeenFace) {
    // Taken before the look is passed on, since see may replace the current visit, and the
    // comparison below is how a newcomer is noticed.
    const before = this.visits.current
    this.visits.see(face)
    const visit = this.visits.current
    if (visit !== before) this.welcome()
    // If a served person is followed by another, the first look may only raise a doubt and
    // captures nothing; once a second look confirms it, the new visit is unserved, welcome has
    // freed isCapturing, and that look's picture is sent.
    const isDue = this.isAutomatic && !this.isCapturing && !visit.isServed && !this.visits.isInDoubt
    if (face && isDue) this.captureImage(face.picture)
  }

  /** Somebody else has come, who neither waits for the former one's answer nor reads their name. */
  private welcome() {
    // The request of the former visit isn't cancelled: with waiting cleared, its answer goes into
    // the list without touching the newcomer's display or lock.
    this.latest = undefined
    this.waiting = undefined
    this.release()
  }

  private async captureImage(seen?: HTMLCanvasElement) {
    // The width is 0 until the video has data, so there would be nothing to photograph.
    if (!this.camera.video.videoWidth) return
    // Kept for the whole capture, as the current visit may change during the awaits. It is marked
    // served before the first of them, or the next looks would capture the same person again.
    const visit = this.visits.current
    visit.isServed = true
    this.stopReleaseTimer()
    this.isCapturing = true
    this.waiting = visit
    try {
      await this.markAttendanceUsingFaceCapturing(await this.camera.takePicture(seen), !!seen, visit)
    } catch (error) {
      // Whatever went wrong, the kiosk goes on.
      visit.isServed = false
      // If somebody else has come meanwhile, isCapturing may already belong to their capture and
      // must stay as it is.
      if (this.isAnswered(visit)) this.release()
      throw error
    }
  }

  /** Whether that person still stands there. */
  private isAnswered(visit: Visit) {
    // Compares the objects and not their ids, because the id is renewed as soon as the server has
    // answered. A match also clears waiting, so one capture is answered no more than once.
    if (this.waiting !== visit) return false
    this.waiting = undefined
    return true
  }

  private async markAttendanceUsingFaceCapturing(image: Blob, isAutomatic: boolean, visit: Visit) {
    const objectURL = URL.createObjectURL(image)
    const form = new FormData()
    form.append('FileObject', image, `${Date.now()}.jpg`)
    // After a failed request the visit keeps its id, so a further try carries the same one.
    form.append('visitId', visit.id)
    if (this.place) {
      form.append('latitude', String(this.place.latitude))
      form.append('longitude', String(this.place.longitude))
      form.append('location', this.location)
    }
    if (!user) {
      form.append('subscriptionName', getCompanyCode())
      form.append('deviceId', (await getDeviceInformation()).deviceuuid)
    }
    try {
      const { code, data, message: msg } = await markFaceAttendance(form)
      // Who is captured once more wants another mark, and by hand it may be somebody else.
      visit.id = crypto.randomUUID()
      const [empName, name] = [data.empName || 'unknown', data.name || 'unknown']
      this.updateAlertSection({ objectURL, empName, empCode: data.empCode, name, code, msg }, visit)
    } catch (error) {
      // Other errors go on to captureImage, which makes the visit due again and frees the lock.
      if (!(error instanceof RequestError)) throw error
      const msg = t(error.told || messageSubject.faceApirror)
      this.updateAlertSection({ objectURL, empName: 'unknown', empCode: '', name: '', code: 0, msg }, visit)
      // The automatic capture shows no popup: the visit stays unserved, and the lock opens 3
      // seconds after the result.
      if (isAutomatic) return
      // Another person may be waiting by now.
      if (!this.waiting) this.release()
      await tell(msg)
    }
  }

  private updateAlertSection(result: Omit<Capture, 'ts'>, visit: Visit) {
    const { code, name } = result
    const msg = getValidMsg(result.msg)
    const isUnknown = code !== 1 && name === 'unknown'
    // Decides whether the automatic capture tries again. Code 1 is served, and so is another code
    // with a real name; another code with 'unknown' or an empty name is not.
    visit.isServed = code === 1 || (!!name && !isUnknown)
    // With 200 entries the new one makes 201; the splice below cuts off the oldest, whose picture
    // would otherwise stay in memory.
    this.captures = [{ ...result, msg, ts: now() }, ...this.captures]
    for (const { objectURL } of this.captures.splice(mostCaptures)) URL.revokeObjectURL(objectURL)
    // From here on everything concerns the person still standing there; for anyone else the entry
    // in the list is enough.
    if (!this.isAnswered(visit)) return
    this.latest = { empName: result.empName, msg }
    this.resetPersoNameText()

    if (code === 1) this.speak(`Welcome ${name}, your attendance has been marked`)
    else this.speak(isUnknown ? `Sorry, ${unrecognised}` : `Sorry ${name}, ${msg.replace('/', '')}`)
    // The automatic capture waits until that has been heard.
    if (isUnknown && !this.isAutomatic) this.release()
    else this.stopReleaseTimer = after(3000, this.release, this.signal)
  }

  /** Lets the next capture start. */
  private release = () => {
    // A release can come before its timer, as when somebody else steps up. Left running, the timer
    // would unlock a capture begun since.
    this.stopReleaseTimer()
    this.isCapturing = false
  }

  private resetPersoNameText() {
    this.stopNameTimer()
    // Counts anew for each result: one shown at 0 s and another at 6 s keep the second until 16 s,
    // where the first timer would have wiped it at 10 s.
    this.stopNameTimer = after(
      10_000,
      () => {
        this.latest = undefined
      },
      this.signal,
    )
  }

  private speak(text: string) {
    if (this.hasVoice) speak(text)
  }

  override render() {
    return html`
      ${
        header.value.isShown
          ? nothing
          : html`<header class="app-bar">
              <h1>${t('Face Attendance')}</h1>
              ${this.control(t('Close'), html`<i class="bi bi-x-lg"></i>`, backButtonHandler)}
            </header>`
      }
      <main class="app-main app-wide">
        <div class="row g-3">
          <section class="col-lg-7">
            <div class="card">
              <div class="face-camera">
                <video
                  class=${this.camera.cameraFacing === 'user' ? 'is-mirrored' : ''}
                  ?hidden=${!this.camera.isOn}
                  muted
                  playsinline
                ></video>
                ${this.camera.isOn ? nothing : this.cameraOff()}
              </div>
              ${this.controls()}
            </div>
          </section>
          ${this.captures.length ? this.recent() : nothing}
        </div>
      </main>
      <section class="app-actions d-flex align-items-center gap-3">
        ${tick({
          label: t('Auto Capture'),
          isOn: this.isAutomatic,
          isSwitch: true,
          isDisabled: !this.camera.isOn,
          onChange: isOn => this.switchAutomatic(isOn),
        })}
        <button
          class="btn btn-primary flex-fill"
          ?disabled=${!this.camera.hasPicture || this.isCapturing}
          @click=${() => this.captureImage()}
        >
          ${this.waiting ? html`<span>Recogni<b>Kelvo</b></span>` : 'Capture'}
        </button>
      </section>`
  }

  private cameraOff() {
    if (this.isStarting)
      return html`<div role="status">
        <span class="spinner-border"></span><span class="visually-hidden">${t('Loading')}</span>
      </div>`
    return html`
      <div class="state d-flex flex-column">
        <span class="icon"><i class="bi bi-camera-video-off"></i></span>
        <h2>${t('The camera is off')}</h2>
        <button class="btn btn-light" @click=${this.start}>${t('Start the camera')}</button>
      </div>`
  }

  private control = (label: string, icon: TemplateResult, act: () => unknown) => html`
    <button class="btn btn-icon" aria-label=${label} @click=${act}>${icon}</button>`

  private controls() {
    return html`
      <div class="item">
        <span role="status"
          ><b>${this.latest?.empName || 'Click on Capture or Auto Capture'} <i class="bi bi-info-circle"></i></b
          >${this.latest?.msg ? html`<small>${this.latest.msg}</small>` : nothing}</span
        >
        <button
          class="btn btn-icon"
          aria-label=${t('Voice')}
          aria-pressed=${this.hasVoice}
          @click=${() => {
            this.hasVoice = !this.hasVoice
          }}
        >
          ${this.hasVoice ? html`<i class="bi bi-volume-up"></i>` : html`<i class="bi bi-volume-mute"></i>`}
        </button>
        ${this.control(t('Use the other camera'), html`<i class="bi bi-arrow-repeat"></i>`, () => this.camera.switchCamera())}
        ${
          document.fullscreenEnabled
            ? document.fullscreenElement
              ? this.control(
                  t('Exit full screen'),
                  html`<i class="bi bi-fullscreen-exit"></i>`,
                  this.switchFullscreen,
                )
              : this.control(t('Full screen'), html`<i class="bi bi-fullscreen"></i>`, this.switchFullscreen)
            : nothing
        }
      </div>`
  }

  private recent() {
    return html`
      <section class="col-lg-5" aria-label=${t('Recent captures')}>
        <div class="head mt-0"><h2>${t('Recent captures')}</h2></div>
        ${longList(
          this.captures,
          ({ objectURL, empName, ts, code, msg }) => html`
              <div class="list-group-item">
                <img class="face-picture" src=${objectURL} alt="" />
                <span>
                  <b>${empName}</b>
                  <small>${momentName(ts)}</small>
                  <small class=${code === 1 ? 'text-success-emphasis' : 'text-danger-emphasis'}>${msg || (code === 1 ? '' : t('Not marked'))}</small>
                </span>
              </div>`,
          { keyOf: ({ objectURL }) => objectURL },
        )}
      </section>`
  }
}
