import type { Position } from '@capacitor/geolocation'
import { showThirdPopup } from '../frame/popups'
import { settings } from '../session/settings'
import type { Tapped } from '../session/tappedNotification'
import { session } from '../session/vars'
import type { Reminder } from './notifications'

/** Why there is no position. */
export type LocationTrouble = 'denied' | 'off' | 'mock' | 'timeout'

export class LocationError extends Error {
  override name = 'LocationError'
  reason: LocationTrouble

  constructor(reason: LocationTrouble) {
    super(`No position: ${reason}`)
    this.reason = reason
  }
}

export interface Reading {
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
}

export interface FileChoice {
  /** As the `accept` attribute of a file field. */
  accept?: string
  /** Takes a new picture with this camera. */
  capture?: 'user' | 'environment'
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
}

export type Biometry = 'finger' | 'face'

const locationOptions = { enableHighAccuracy: true, timeout: 25_000, maximumAge: 0 }

function locationError({ code }: { code?: number | string }) {
  if (code === 1 || code === 'OS-PLUG-GLOC-0003') return new LocationError('denied')
  return new LocationError(code === 3 || code === 'OS-PLUG-GLOC-0010' ? 'timeout' : 'off')
}

function pickFile({ accept = '', capture }: FileChoice) {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = accept
  if (capture) input.capture = capture
  return new Promise<File | undefined>(resolve => {
    input.onchange = () => resolve(input.files?.[0])
    input.oncancel = () => resolve(undefined)
    input.click()
  })
}

const toBase64 = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).split(',')[1]!)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

/**
 * What the phone or the browser does itself. The rest of this folder goes through here, so that a test can put
 * `fakeDevice` in its place. Plugins are fetched when they are first needed.
 */
export const hardware = {
  async information() {
    const { Device } = await import('@capacitor/device')
    const [{ model, manufacturer, platform, osVersion, isVirtual }, { identifier }] = await Promise.all([
      Device.getInfo(),
      Device.getId(),
    ])
    return {
      model,
      manufacturer,
      platform: platform === 'ios' ? 'iOS' : 'Android',
      version: osVersion,
      deviceuuid: identifier,
      isVirtual,
    }
  },

  async position(): Promise<Reading> {
    try {
      const position: Position | GeolocationPosition = settings.isDeviceReady
        ? await (await import('@capacitor/geolocation')).Geolocation.getCurrentPosition(locationOptions)
        : await new Promise((resolve, reject) =>
            navigator.geolocation.getCurrentPosition(resolve, reject, locationOptions),
          )
      const { latitude, longitude, accuracy } = position.coords
      return { latitude, longitude, accuracy }
    } catch (error) {
      throw locationError(error as { code?: number })
    }
  },

  /** Whether the phone's location switch is on; a browser tells only when it is asked for a position. */
  async isLocationOn() {
    if (!settings.isDeviceReady) return true
    const { Geolocation } = await import('@capacitor/geolocation')
    return Geolocation.checkPermissions().then(
      () => true,
      () => false,
    )
  },

  async openLocationSettings() {
    const { NativeSettings, AndroidSettings, IOSSettings } = await import('capacitor-native-settings')
    await NativeSettings.open({ optionAndroid: AndroidSettings.Location, optionIOS: IOSSettings.App })
  },

  /** Whether an app on the phone makes positions up. */
  async isLocationMocked() {
    if (!settings.isDeviceReady || !session.device.android) return false
    const { MockLocation } = await import('./plugins')
    return MockLocation.check().then(
      ({ statusCode }) => statusCode === 500,
      () => false,
    )
  },

  isBridgeReady: async () => !!(await (await import('@capacitor/app')).App.getInfo()),

  listen: async (events: PhoneEvents) => (await import('./events')).listen(events),

  registerForPush: async () => (await import('./events')).registerForPush(),

  async minimize() {
    await (await import('@capacitor/app')).App.minimizeApp()
  },

  async exit() {
    if (settings.isDeviceReady) await (await import('@capacitor/app')).App.exitApp()
  },

  async hasScreenLock() {
    const { BiometricAuth } = await import('@aparajita/capacitor-biometric-auth')
    return (await BiometricAuth.checkBiometry()).deviceIsSecure
  },

  /** Lets Android bring the app up to date by itself. */
  async updateInApp() {
    const { AppUpdate, AppUpdateAvailability } = await import('@capawesome/capacitor-app-update')
    const { updateAvailability } = await AppUpdate.getAppUpdateInfo()
    if (updateAvailability === AppUpdateAvailability.UPDATE_AVAILABLE)
      await AppUpdate.performImmediateUpdate()
  },

  /** Where the user gets the newest app. */
  async openStore() {
    if (!settings.isDeviceReady) return location.reload()
    await (await import('@capawesome/capacitor-app-update')).AppUpdate.openAppStore()
  },

  async clearCookies() {
    await (await import('@capacitor/core')).CapacitorCookies.clearAllCookies()
  },

  async cookies(url: string): Promise<Record<string, string>> {
    return (await import('@capacitor/core')).CapacitorCookies.getCookies({ url })
  },

  /** Hands over text messages until the function that it gives is called; nothing where the phone can't. */
  async receiveSms(onSms: (message: Sms) => void) {
    if (!settings.isDeviceReady || !session.device.android) return
    const { SmsReceiver } = await import('./plugins')
    try {
      await SmsReceiver.startReception()
    } catch {
      return
    }
    const listener = await SmsReceiver.addListener('smsReceived', onSms)
    return () => {
      listener.remove()
      SmsReceiver.stopReception().catch(() => {})
    }
  },

  /** Whether the certificate of a host has the fingerprint. */
  async isCertificateRight(host: string, fingerprint: string) {
    const { CertificatePinning } = await import('./plugins')
    return CertificatePinning.check({ host, fingerprint }).then(
      () => true,
      () => false,
    )
  },

  async maySaveFiles() {
    const { Filesystem } = await import('@capacitor/filesystem')
    return (await Filesystem.requestPermissions()).publicStorage === 'granted'
  },

  chooseFile: pickFile,

  async takePhoto(front: boolean): Promise<File | undefined> {
    if (!settings.isDeviceReady)
      return pickFile({ accept: 'image/*', capture: front ? 'user' : 'environment' })
    const { Camera, CameraDirection } = await import('@capacitor/camera')
    const photo = await Camera.takePhoto({
      cameraDirection: front ? CameraDirection.Front : CameraDirection.Rear,
      quality: 80,
      targetWidth: 1280,
      correctOrientation: true,
    }).catch(() => undefined)
    if (!photo?.webPath) return
    const picture = await (await fetch(photo.webPath)).blob()
    return new File([picture], 'photo.jpg', { type: 'image/jpeg' })
  },

  /** Gives where the file lies now. */
  async saveFile(file: Blob, name: string): Promise<string> {
    if (settings.isDeviceReady) {
      const { Directory, Filesystem } = await import('@capacitor/filesystem')
      const saved = await Filesystem.writeFile({
        path: `KelvoHR/${name}`,
        directory: Directory.Documents,
        data: await toBase64(file),
        recursive: true,
      })
      return saved.uri
    }
    const link = document.createElement('a')
    link.href = URL.createObjectURL(file)
    link.download = name
    link.click()
    return link.href
  },

  /** Opens a saved file with the phone's own viewer, in a browser in a window of its own. */
  async openFile(path: string, type: string): Promise<void> {
    if (!settings.isDeviceReady) return void window.open(path, '_blank')
    const { FileOpener } = await import('@capacitor-community/file-opener')
    await FileOpener.open({ filePath: path, contentType: type })
  },

  openOutside(address: string) {
    window.open(address, '_blank', 'noopener')
  },

  /** Whether an app is on the phone, by its package's name. */
  async hasApp(name: string) {
    if (!settings.isDeviceReady) return false
    const { value } = await (await import('@capacitor/app-launcher')).AppLauncher.canOpenUrl({ url: name })
    return value
  },

  /** Opens another app by a link of its own kind. */
  async openApp(link: string): Promise<void> {
    if (!settings.isDeviceReady) return void window.open(link, '_blank', 'noopener')
    await (await import('@capacitor/app-launcher')).AppLauncher.openUrl({ url: link })
  },

  /** Opens a page over the app, in a browser in a window of its own. */
  async openPage(address: string, events: PageEvents): Promise<OpenedPage> {
    if (settings.isDeviceReady) return (await import('./inAppBrowser')).openPage(address, events)
    window.open(address, '_blank', 'noopener')
    // That window tells nothing; the user is back when this one is used again.
    if (events.onExit) addEventListener('focus', events.onExit, { once: true })
    return { text: async () => '', run() {}, show() {}, close() {} }
  },

  async schedule({ id, title, text, at, data }: Reminder) {
    const { LocalNotifications } = await import('@capacitor/local-notifications')
    const { display } = await LocalNotifications.requestPermissions()
    if (display !== 'granted') return
    await LocalNotifications.schedule({
      notifications: [
        { id, title, body: text, extra: data, schedule: { at: new Date(at), allowWhileIdle: true } },
      ],
    })
  },

  async unschedule(ids?: number[]) {
    const { LocalNotifications } = await import('@capacitor/local-notifications')
    const { notifications } = await LocalNotifications.getPending()
    const removed = notifications.filter(({ id }) => !ids || ids.includes(id))
    if (removed.length) await LocalNotifications.cancel({ notifications: removed })
  },

  scan: (title: string, options: ScanOptions) => showThirdPopup('scanCode', { title, ...options }),

  async biometry(): Promise<Biometry | undefined> {
    if (!settings.isDeviceReady) return
    const { BiometricAuth, BiometryType } = await import('@aparajita/capacitor-biometric-auth')
    const { isAvailable, biometryType } = await BiometricAuth.checkBiometry()
    if (!isAvailable) return
    return [BiometryType.faceId, BiometryType.faceAuthentication].includes(biometryType) ? 'face' : 'finger'
  },

  async authenticate(reason: string): Promise<boolean> {
    if (!settings.isDeviceReady) return false
    const { BiometricAuth } = await import('@aparajita/capacitor-biometric-auth')
    return BiometricAuth.authenticate({ reason, androidTitle: reason }).then(
      () => true,
      () => false,
    )
  },

  async vibrate(duration: number) {
    if (!settings.isDeviceReady) return void navigator.vibrate?.(duration)
    const { Haptics } = await import('@capacitor/haptics')
    await Haptics.vibrate({ duration })
  },

  async speak(text: string) {
    if (!settings.isDeviceReady) return speechSynthesis.speak(new SpeechSynthesisUtterance(text))
    const { TextToSpeech } = await import('@capacitor-community/text-to-speech')
    await TextToSpeech.speak({ text })
  },
}

export type Hardware = typeof hardware
