import { settings } from '#base/settings'
import { showThirdPopup } from '#frame/popups'
import { network } from '#server/network'
import { browserFiles } from './browserFiles'
import { openWindow } from './browserWindow'
import type { DeviceInformation } from './information'
import { LocationError, locationOptions } from './locating'
import type { Reminder, Tapped } from './notifications'
import { playTone, type Sound } from './tones'

export interface Reading {
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
}

export interface FileChoice {
  /** As the `accept` attribute of a file field. */
  accept?: string
  multiple?: boolean
}

export interface PhotoSize {
  /** The picture is scaled to fit within these, in pixels; one that lies on its side, within the same turned. */
  width?: number
  height?: number
  /** Of the JPEG, up to 100. */
  quality?: number
}

export interface PhotoChoice extends PhotoSize {
  /** The camera unless told otherwise. */
  from?: 'camera' | 'album'
  /** Uses the camera on the screen's side. */
  front?: boolean
  /** A new picture also goes into the phone's album. */
  keepsCopy?: boolean
}

/** What goes with a shared file, as in an e-mail. */
export interface SharedWords {
  subject: string
  message: string
}

export interface PageEvents {
  onStart?: (address: string) => void
  onLoad?: (address: string, page: OpenedPage) => void
  onError?: () => void
  onExit?: () => void
  /** The page calls the app, by `mobileApp.postMessage({ detail })`. */
  onMessage?: (detail: Record<string, unknown>, page: OpenedPage) => void
  /** Loads the page without showing it. */
  isHidden?: boolean
}

export interface OpenedPage {
  /** All text of the page. */
  text(): Promise<string>
  /** Runs a script in the page. */
  run(script: string): void
  show(): void
  close(): void
}

export interface Sms {
  originatingAddress: string
  messageBody: string
}

export interface PhoneEvents {
  onBack: () => void
  onPause: () => void
  onResume: () => void
  /** A link of the app's own kind was opened. */
  onLink: (link: string) => void
  /** The user tapped a notification. */
  onTap: (tapped: Tapped) => void
  /** The phone's id at the push service has come. */
  onPushId: (id: string) => void
}

export interface ScanOptions {
  /** Uses the camera on the screen's side. */
  isFront?: boolean
  /** What may be typed instead, by its name; nothing where the code holds more than people can read. */
  typed?: string
}

/** What a fingerprint reader tells while it reads. */
export interface FingerReply {
  /** "Preview" until there is a result, then what came of it. */
  errormsg: string
  /** The finger as an ISO template. */
  isotemplate?: string
}

export type FingerAnswer = (reply: FingerReply | null, error?: { message: string }) => void

/** The reader's own operations. */
export interface FingerReader {
  autocapture(options: { mode: 'autocapture' }, answer: FingerAnswer): Promise<unknown>
  /** Reads a finger and compares it with a stored one. */
  matchiso(options: { isotemplate: string }, answer: FingerAnswer): Promise<unknown>
  /** The place among the stored fingers of the one that was read; -1 for none. */
  findiso(options: { isotemplate: string; stored: string[] }): Promise<{ index: number }>
}

export type Biometry = 'finger' | 'face'

/** "gone": the phone's fingers or faces have changed, and the secret is lost for good. */
export type Released = { secret: string } | 'refused' | 'gone'

/** What the phone or the browser does itself. */
export interface Hardware {
  /** False: the bridge to the phone's plugins doesn't answer. */
  isBridgeReady(): Promise<boolean>
  information(): Promise<Partial<DeviceInformation>>
  position(): Promise<Reading>
  /** The phone's location switch; a browser tells only when it is asked for a position. */
  isLocationOn(): Promise<boolean>
  /** The user has let this browser tell where it is. */
  isLocationAllowed(): Promise<boolean>
  openLocationSettings(): Promise<unknown>
  /** Leads to where the phone lets the user allow the app its camera, its position and so on. */
  openAppSettings(): Promise<unknown>
  /** An app on the phone makes positions up. */
  isLocationMocked(): Promise<boolean>
  listen(events: PhoneEvents): Promise<void>
  /** Asks whether notifications may be shown, and then for the phone's id at the push service. */
  registerForPush(): Promise<void>
  minimize(): Promise<void>
  exit(): Promise<void>
  hasScreenLock(): Promise<boolean>
  /** Lets Android bring the app up to date by itself. */
  updateInApp(): Promise<void>
  /** Leads to the newest app. */
  openStore(): Promise<void>
  clearCookies(): Promise<void>
  cookies(address: string): Promise<Record<string, string>>
  /** A browser sets only those of the app's own host. */
  setCookie(address: string, name: string, value: string): Promise<void>
  /** Makes the phone's own signs at the upper and the lower edge white where the app is dark there. */
  colourSystemBars(isTopDark: boolean, isBottomDark: boolean): Promise<void>
  /** Holds the screen upright, or lets it turn with the phone. */
  lockOrientation(isLocked: boolean): Promise<void>
  /** Hands over text messages until the function that it gives is called; nothing where the phone can't. */
  receiveSms(onSms: (message: Sms) => void): Promise<(() => void) | undefined>
  maySaveFiles(): Promise<boolean>
  chooseFiles(choice: FileChoice): Promise<File[]>
  takePhoto(choice: PhotoChoice): Promise<File | undefined>
  /** Offers the phone's album. */
  choosePhoto(choice: PhotoChoice): Promise<File | undefined>
  /** Puts a copy into the phone's album. */
  keepPhoto(photo: File): Promise<unknown>
  /** Gives where the file lies now. */
  saveFile(file: Blob, name: string): Promise<string>
  /** Opens a saved file with the phone's own viewer, in a browser in a window of its own. */
  openFile(path: string, type: string): Promise<unknown>
  /** Offers a saved file to the phone's other apps. */
  shareFile(path: string, name: string, words?: SharedWords): Promise<void>
  deleteFile(path: string): Promise<void>
  openOutside(address: string): void
  /** An app is on the phone, by its package's name. */
  hasApp(name: string): Promise<boolean>
  /** Opens another app by a link of its own kind. */
  openApp(link: string): Promise<unknown>
  /** Opens a page over the app, in a browser in a window of its own. */
  openPage(address: string, events: PageEvents): Promise<OpenedPage>
  schedule(reminder: Reminder): Promise<void>
  unschedule(ids?: number[]): Promise<void>
  dismiss(group?: string): Promise<void>
  scan(title: string, options: ScanOptions): Promise<string | undefined>
  biometry(): Promise<Biometry | undefined>
  authenticate(reason: string): Promise<boolean>
  /** Keeps a secret that only the fingers and faces release which the phone knows now. */
  guardSecret(key: string, secret: string): Promise<void>
  /** Asks for a finger or face. */
  releaseSecret(key: string, reason: string): Promise<Released>
  dropSecret(key: string): Promise<void>
  vibrate(duration: number): Promise<unknown>
  /** Silences what is still being spoken. */
  speak(text: string): Promise<void>
  playTone(tone: Sound): void
  /** Without `reader` none can be attached. A promise of a plugin itself would never settle: it answers to `then`. */
  fingerReader(): Promise<{ reader?: FingerReader }>
}

const openOutside = (address: string) => {
  window.open(address, '_blank', 'noopener')
}

const nothing = async () => {}
const no = async () => false

/**
 * The rest of this folder goes through here. It starts as a browser's; a phone puts its own plugins in place, and a
 * test `fakeDevice`.
 */
export const hardware: Hardware = {
  async isBridgeReady() {
    const { phoneHardware, phoneNetwork } = await import('./phoneHardware')
    const isReady = await phoneHardware.isBridgeReady()
    if (isReady) {
      Object.assign(hardware, phoneHardware)
      Object.assign(network, phoneNetwork)
    }
    return isReady
  },
  information: async () => ({}),
  async position() {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) =>
      navigator.geolocation.getCurrentPosition(resolve, reject, locationOptions),
    ).catch(({ code }: GeolocationPositionError) => {
      throw new LocationError(code === 1 ? 'denied' : code === 3 ? 'timeout' : 'off')
    })
    return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
  },
  isLocationOn: async () => true,
  async isLocationAllowed() {
    // Older browsers don't tell.
    const known = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
    return known?.state === 'granted'
  },
  openLocationSettings: nothing,
  openAppSettings: nothing,
  isLocationMocked: no,
  listen: nothing,
  registerForPush: nothing,
  minimize: nothing,
  exit: nothing,
  hasScreenLock: async () => true,
  updateInApp: nothing,
  openStore: async () => location.reload(),
  clearCookies: nothing,
  cookies: async () => Object.fromEntries(document.cookie.split('; ').map(cookie => cookie.split('='))),
  async setCookie(address, name, value) {
    if (new URL(address).host !== location.host) return
    // biome-ignore lint/suspicious/noDocumentCookie: older browsers have no cookie store.
    document.cookie = `${name}=${value}; path=/`
  },
  colourSystemBars: nothing,
  lockOrientation: nothing,
  receiveSms: async () => undefined,
  ...browserFiles,
  // Within the page no other app opens, and the phone has no reason to end this one meanwhile.
  takePhoto: choice => showThirdPopup('camera', choice),
  keepPhoto: nothing,
  openOutside,
  hasApp: no,
  openApp: async link => openOutside(link),
  openPage: openWindow,
  schedule: nothing,
  unschedule: nothing,
  dismiss: nothing,
  scan: (title, options) => showThirdPopup('scanCode', { title, ...options }),
  biometry: async () => undefined,
  authenticate: no,
  guardSecret: nothing,
  releaseSecret: async () => 'gone',
  dropSecret: nothing,
  vibrate: async duration => navigator.vibrate?.(duration),
  async speak(text) {
    speechSynthesis.cancel()
    speechSynthesis.speak(new SpeechSynthesisUtterance(text))
  },
  playTone,
  fingerReader: async () =>
    settings.development_mode ? { reader: (await import('./typedFingers')).typedFingers } : {},
}
