import { settings } from '../session/settings'
import { session } from '../session/vars'
import {
  type Biometry,
  type Hardware,
  hardware,
  LocationError,
  type LocationTrouble,
  type OpenedPage,
  type PageEvents,
  type Reading,
} from './hardware'
import type { Reminder } from './notifications'

const unset = () => ({
  /** Where the phone is, or why it doesn't tell. */
  position: { latitude: 18.5204, longitude: 73.8567, accuracy: 12 } as Reading | LocationTrouble,
  /** How many positions were read. */
  readings: 0,
  /** Of the operating system. */
  version: '14',
  isLocationOn: true,
  isLocationMocked: false,
  isCertificateRight: true,
  /** What the scanner reads; without one the user leaves it. */
  code: undefined as string | undefined,
  /** What the user chooses from the phone's files. */
  file: undefined as File | undefined,
  photo: undefined as File | undefined,
  biometry: undefined as Biometry | undefined,
  /** Whether the user's finger or face is known. */
  isRecognised: true,
  /** Addresses opened over the app or outside it, and files opened in a viewer. */
  opened: [] as string[],
  /** Tells the app what happens in the page that it opened last. */
  page: undefined as PageEvents | undefined,
  /** The text of that page. */
  pageText: '',
  saved: [] as { name: string; file: Blob }[],
  vibrations: 0,
  spoken: [] as string[],
  reminders: [] as Reminder[],
})

const open = (address: string) => {
  fakeDevice.opened.push(address)
}

const pageOf = (): OpenedPage => ({
  text: async () => fakeDevice.pageText,
  show() {},
  close: () => fakeDevice.page?.onExit?.(),
})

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
    if (typeof position === 'string') throw new LocationError(position)
    return position
  },
  isLocationOn: async () => fakeDevice.isLocationOn,
  openLocationSettings: async () => open('settings:location'),
  isLocationMocked: async () => fakeDevice.isLocationMocked,
  isCertificateRight: async () => fakeDevice.isCertificateRight,
  chooseFile: async () => fakeDevice.file,
  takePhoto: async () => fakeDevice.photo,
  async saveFile(file, name) {
    fakeDevice.saved.push({ name, file })
    return `file:///${name}`
  },
  openFile: async path => open(path),
  openOutside: open,
  async openPage(address, events) {
    open(address)
    const page = pageOf()
    fakeDevice.page = {
      ...events,
      onLoad: loaded => events.onLoad?.(loaded, page),
    }
    return page
  },
  biometry: async () => fakeDevice.biometry,
  authenticate: async () => !!fakeDevice.biometry && fakeDevice.isRecognised,
  async vibrate() {
    fakeDevice.vibrations++
  },
  async speak(text) {
    fakeDevice.spoken.push(text)
  },
  async schedule(reminder) {
    fakeDevice.reminders.push(reminder)
  },
  async unschedule(ids) {
    fakeDevice.reminders = fakeDevice.reminders.filter(({ id }) => ids && !ids.includes(id))
  },
  scan: async () => fakeDevice.code,
}

/** The phone as a test sets it and sees it. */
export const fakeDevice = {
  ...unset(),

  /** A browser on a desk, or a phone of this kind whose plugins are ready. */
  become(kind: 'browser' | 'android' | 'iOS') {
    settings.isDeviceReady = kind !== 'browser'
    session.device = { android: kind === 'android', iOS: kind === 'iOS' }
  },

  /** Takes the place of the real device, with nothing done yet. */
  reset() {
    Object.assign(hardware, fakes)
    Object.assign(fakeDevice, unset())
    fakeDevice.become('browser')
  },
}
