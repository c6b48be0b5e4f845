import { settings } from '#base/settings'
import { session } from '#base/vars'
import { type Network, network } from '#server/network'
import {
  type Biometry,
  type FingerReader,
  type Hardware,
  hardware,
  type OpenedPage,
  type PageEvents,
  type PhoneEvents,
  type PhotoChoice,
  type Reading,
  type Sms,
} from './hardware'
import { LocationError, type LocationTrouble } from './locating'
import type { Reminder } from './notifications'
import type { Sound } from './tones'

/** What happens in an opened page, as a test tells it. */
type PageSteps = Omit<PageEvents, 'onLoad' | 'onMessage'> & {
  onLoad: (address: string) => void
  onMessage: (detail: Record<string, unknown>) => void
}

const unset = () => ({
  /** Where the phone is, why it doesn't tell, or "never" where it doesn't even answer. */
  position: { latitude: 18.5204, longitude: 73.8567, accuracy: 12 } as Reading | LocationTrouble | 'never',
  /** How many positions were read. */
  readings: 0,
  /** The phone's plugins can be used. */
  isBridgeReady: true,
  /** Of the operating system. */
  version: '14',
  isLocationOn: true,
  isLocationAllowed: false,
  isLocationMocked: false,
  isCertificateRight: true,
  maySaveFiles: true,
  hasScreenLock: true,
  isOrientationLocked: true,
  /** Whether the phone writes in white at the upper and the lower edge. */
  whiteBars: undefined as [boolean, boolean] | undefined,
  cookies: {} as Record<string, string>,
  /** Addresses that were asked with the cookies of their server. */
  askedWithCookies: [] as string[],
  /** Tells the app what happens to the phone. */
  events: undefined as PhoneEvents | undefined,
  /** Lets a text message arrive; undefined while nobody reads them. */
  onSms: undefined as ((message: Sms) => void) | undefined,
  /** What the scanner reads; without one the user leaves it. */
  code: undefined as string | undefined,
  /** What the user chooses from the phone's files. */
  file: undefined as File | File[] | undefined,
  /** The next picture, new or from the album; without one the user takes none. */
  photo: undefined as File | undefined,
  /** How the last picture was asked for. */
  photoChoice: undefined as PhotoChoice | undefined,
  /** The pictures that went into the phone's album. */
  kept: [] as File[],
  biometry: undefined as Biometry | undefined,
  /** Whether the user's finger or face is known. */
  isRecognised: true,
  /** What only the present fingers release. */
  guarded: new Map<string, string>(),
  /** Addresses opened over the app or outside it, and files opened in a viewer. */
  opened: [] as string[],
  /** Tells the app what happens in the page that it opened last. */
  page: undefined as PageSteps | undefined,
  isPageOpen: false,
  /** The text of that page. */
  pageText: '',
  /** What the app ran in pages. */
  scripts: [] as string[],
  /** The other apps on the phone. */
  apps: [] as string[],
  saved: [] as { name: string; file: Blob }[],
  /** Paths of the files that were offered to other apps. */
  shared: [] as string[],
  vibrations: 0,
  spoken: [] as string[],
  tones: [] as Sound[],
  reminders: [] as Reminder[],
  hasFingerReader: true,
  /** The next finger on the reader, or what the reader tells instead; without one it goes on waiting. */
  finger: undefined as string | { reply: string } | { error: string } | undefined,
})

const open = (address: string) => {
  fakeDevice.opened.push(address)
}

const pageOf = (): OpenedPage => ({
  text: async () => fakeDevice.pageText,
  run(script) {
    fakeDevice.scripts.push(script)
  },
  show() {},
  close() {
    fakeDevice.isPageOpen = false
    fakeDevice.page?.onExit?.()
  },
})

/** A phone's plugin has a function for every name. */
const likePlugin = <T extends object>(plugin: T) =>
  new Proxy(plugin, { get: (_, name) => Reflect.get(plugin, name) ?? (() => {}) })

const fingerReader: FingerReader = {
  async autocapture(_, answer) {
    const { finger } = fakeDevice
    answer({ errormsg: 'Preview' })
    if (typeof finger === 'string') answer({ errormsg: 'Capture Success', isotemplate: finger })
    else if (finger && 'error' in finger) answer(null, { message: finger.error })
    else if (finger) answer({ errormsg: finger.reply })
  },
  async matchiso({ isotemplate }, answer) {
    const { finger } = fakeDevice
    answer({
      errormsg: finger === isotemplate ? 'Matched Success' : 'Not Matched',
      isotemplate: String(finger),
    })
  },
  findiso: async ({ isotemplate, stored }) => ({ index: stored.indexOf(isotemplate) }),
}

async function takePhoto(choice: PhotoChoice) {
  fakeDevice.photoChoice = choice
  return fakeDevice.photo
}

const fakes: Hardware = {
  information: async () => ({
    model: 'Pixel 8',
    manufacturer: 'Google',
    platform: session.device.iOS ? 'iOS' : 'Android',
    version: fakeDevice.version,
    deviceuuid: 'phone-1',
    isVirtual: false,
  }),
  async position() {
    fakeDevice.readings++
    const { position } = fakeDevice
    if (position === 'never') return new Promise(() => {})
    if (typeof position === 'string') throw new LocationError(position)
    return position
  },
  isLocationOn: async () => fakeDevice.isLocationOn,
  isLocationAllowed: async () => fakeDevice.isLocationAllowed,
  openLocationSettings: async () => open('settings:location'),
  openAppSettings: async () => open('settings:app'),
  isLocationMocked: async () => fakeDevice.isLocationMocked,
  isBridgeReady: async () => fakeDevice.isBridgeReady,
  async listen(events) {
    fakeDevice.events = events
  },
  registerForPush: async () => fakeDevice.events?.onPushId('push-1'),
  minimize: async () => open('app:minimized'),
  exit: async () => open('app:closed'),
  hasScreenLock: async () => fakeDevice.hasScreenLock,
  updateInApp: async () => open('app:updated'),
  openStore: async () => open('app:store'),
  async clearCookies() {
    fakeDevice.cookies = {}
  },
  cookies: async () => fakeDevice.cookies,
  async setCookie(_, name, value) {
    fakeDevice.cookies[name] = value
  },
  async colourSystemBars(...areDark) {
    fakeDevice.whiteBars = areDark
  },
  async lockOrientation(isLocked) {
    fakeDevice.isOrientationLocked = isLocked
  },
  async receiveSms(onSms) {
    if (!session.device.android) return
    fakeDevice.onSms = onSms
    return () => {
      fakeDevice.onSms = undefined
    }
  },
  maySaveFiles: async () => fakeDevice.maySaveFiles,
  chooseFiles: async ({ multiple }) => [fakeDevice.file ?? []].flat().slice(0, multiple ? undefined : 1),
  takePhoto,
  choosePhoto: takePhoto,
  async keepPhoto(photo) {
    fakeDevice.kept.push(photo)
  },
  async saveFile(file, name) {
    fakeDevice.saved.push({ name, file })
    return `file:///${name}`
  },
  openFile: async path => open(path),
  async shareFile(path) {
    fakeDevice.shared.push(path)
  },
  async deleteFile(path) {
    fakeDevice.saved = fakeDevice.saved.filter(({ name }) => `file:///${name}` !== path)
  },
  openOutside: open,
  hasApp: async name => fakeDevice.apps.includes(name),
  openApp: async link => open(link),
  async openPage(address, events) {
    open(address)
    fakeDevice.isPageOpen = true
    const page = pageOf()
    fakeDevice.page = {
      ...events,
      onLoad: loaded => events.onLoad?.(loaded, page),
      onMessage: detail => events.onMessage?.(detail, page),
    }
    return page
  },
  biometry: async () => fakeDevice.biometry,
  authenticate: async () => !!fakeDevice.biometry && fakeDevice.isRecognised,
  async guardSecret(key, secret) {
    fakeDevice.guarded.set(key, secret)
  },
  async releaseSecret(key) {
    const secret = fakeDevice.guarded.get(key)
    if (secret === undefined) return 'gone'
    return fakeDevice.isRecognised ? { secret } : 'refused'
  },
  async dropSecret(key) {
    fakeDevice.guarded.delete(key)
  },
  async vibrate() {
    fakeDevice.vibrations++
  },
  async speak(text) {
    fakeDevice.spoken.push(text)
  },
  playTone(tone) {
    fakeDevice.tones.push(tone)
  },
  fingerReader: async () => (fakeDevice.hasFingerReader ? { reader: likePlugin(fingerReader) } : {}),
  async schedule(reminder) {
    fakeDevice.reminders.push(reminder)
  },
  async unschedule(ids) {
    fakeDevice.reminders = fakeDevice.reminders.filter(({ id }) => ids && !ids.includes(id))
  },
  async dismiss(group) {
    fakeDevice.reminders = fakeDevice.reminders.filter(reminder =>
      group ? reminder.group !== group : !reminder.group,
    )
  },
  scan: async () => fakeDevice.code,
}

const fakeNetwork: Network = {
  async fetchWithCookies(address, request) {
    fakeDevice.askedWithCookies.push(address)
    return fetch(address, { ...request, credentials: 'include' })
  },
  isCertificateRight: async () => fakeDevice.isCertificateRight,
}

/** The phone as a test sets it and sees it. */
export const fakeDevice = {
  ...unset(),

  /** A browser on a desk, or a phone of this kind whose plugins are ready. */
  become(kind: 'browser' | 'android' | 'iOS') {
    settings.isDeviceReady = kind !== 'browser'
    session.device = { android: kind === 'android', iOS: kind === 'iOS' }
  },

  /** Somebody adds a finger in the phone's settings. */
  enrolFinger() {
    fakeDevice.guarded.clear()
  },

  /** Takes the place of the real device, with nothing done yet. */
  reset() {
    Object.assign(hardware, fakes)
    Object.assign(network, fakeNetwork)
    Object.assign(fakeDevice, unset())
    fakeDevice.become('browser')
  },
}
