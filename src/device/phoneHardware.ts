/*
 * Carries out the app's wishes to the phone through Capacitor plugins, in the shape of `Hardware`,
 * and gives the network layer its fetch with cookies and its check of certificates. The methods
 * hold no state of their own; they turn the plugins' replies, codes and failures into the app's
 * values, such as a `LocationError` or a boolean. Where Android and iPhone differ they ask
 * `session.device.android`, which has to be set before.
 */
import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Camera } from '@capacitor/camera'
import { Capacitor, CapacitorCookies, SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Geolocation } from '@capacitor/geolocation'
import { Haptics } from '@capacitor/haptics'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { Share } from '@capacitor/share'
import { FileOpener } from '@capacitor-community/file-opener'
import { TextToSpeech } from '@capacitor-community/text-to-speech'
import { AppUpdate, AppUpdateAvailability } from '@capawesome/capacitor-app-update'
import { MockLocationDetector } from '@capgo/capacitor-mock-location-detector'
import {
  AccessControl,
  BiometricAuthError,
  BiometryType,
  NativeBiometric,
} from '@capgo/capacitor-native-biometric'
import { InAppBrowser } from '@capgo/inappbrowser'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { dataAddressOf } from '#base/checks'
import { session } from '#base/vars'
import type { Network } from '#server/network'
import type { Hardware } from './hardware'
import { openPage } from './inAppBrowser'
import { LocationError, type LocationTrouble, locationOptions } from './locating'
import { fetchWithCookies, toBase64 } from './phoneRequest'
import { CertificatePinning, Media, MFS100Plugin, SmsReceiver } from './plugins'

/**
 * Makes a boolean of how a promise ends, whatever the error was.
 */
const succeeds = (work: Promise<unknown>) =>
  work.then(
    () => true,
    () => false,
  )

/**
 * The codes with a reason of their own; `position` calls all others 'off'.
 */
const locationTroubles: Record<string, LocationTrouble> = {
  'OS-PLUG-GLOC-0003': 'denied',
  'OS-PLUG-GLOC-0010': 'timeout',
}

/**
 * Without a tag, a notice with the id "17" stays, while "a17" gives NaN and is removed.
 */
async function dismissPushed() {
  const { notifications } = await PushNotifications.getDeliveredNotifications()
  // Those of the app itself have no tag, and a number for an id.
  const pushed = notifications.filter(({ id, tag }) => tag || Number.isNaN(Number(id)))
  if (pushed.length) await PushNotifications.removeDeliveredNotifications({ notifications: pushed })
}

/** The phone's own plugins; what is missing here it does as a browser. */
export const phoneHardware = {
  // What the plugin tells doesn't matter, only that it answers. A failure rejects rather than
  // giving false.
  isBridgeReady: async () => !!(await App.getInfo()),
  // `getDeviceInformation` adds the `deviceType`, and fills in what is undefined here.
  async information() {
    const [info, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()])
    return {
      model: info.model,
      manufacturer: info.manufacturer,
      platform: info.platform === 'ios' ? 'iOS' : 'Android',
      version: info.osVersion,
      deviceuuid: identifier,
      isVirtual: info.isVirtual,
    }
  },
  // One attempt only. On Android `read` tries again after a 'timeout' but after no other reason,
  // so the mapping of the codes decides which failures end a search.
  async position() {
    const { coords } = await Geolocation.getCurrentPosition(locationOptions).catch(({ code }) => {
      throw new LocationError(locationTroubles[code] ?? 'off')
    })
    return { latitude: coords.latitude, longitude: coords.longitude, accuracy: coords.accuracy }
  },
  // The check rejects where the phone's location services are off. The permission it reports
  // otherwise isn't looked at, so a denied one gives true as well.
  isLocationOn: () => succeeds(Geolocation.checkPermissions()),
  openLocationSettings: () =>
    NativeSettings.open({ optionAndroid: AndroidSettings.Location, optionIOS: IOSSettings.App }),
  openAppSettings: () =>
    NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App }),
  async isLocationMocked() {
    if (!session.device.android) return false
    const question = {
      check: 'system_mock_flag',
      requestLocationSample: true,
      locationTimeoutMs: 3000,
    } as const
    // A check that fails reads as false, and `checkAnyFakeLocation` then returns without a popup.
    return MockLocationDetector.runCheck(question).then(
      ({ detected }) => detected,
      () => false,
    )
  },
  // The listeners are added one after another, and one that fails keeps the later ones from being
  // added. Nothing here removes them: a second call would make each event arrive twice.
  async listen(events) {
    await App.addListener('backButton', events.onBack)
    await App.addListener('pause', events.onPause)
    await App.addListener('resume', events.onResume)
    await App.addListener('appUrlOpen', ({ url }) => events.onLink(url))
    // A reminder with the data {a: 1} and the group "x" comes back as {a: 1, group: "x", data: {a:
    // 1, group: "x"}}.
    await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      events.onTap({ ...notification.extra, data: notification.extra }),
    )
    await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      events.onTap(notification.data ?? {}),
    )
    // `registerForPush` returns no id; it arrives here, so `listen` has to come first.
    await PushNotifications.addListener('registration', ({ value }) => events.onPushId(value))
  },
  async registerForPush() {
    const { receive } = await PushNotifications.requestPermissions()
    if (receive === 'granted') await PushNotifications.register()
  },
  minimize: () => App.minimizeApp(),
  exit: () => App.exitApp(),
  hasScreenLock: async () => (await NativeBiometric.isAvailable()).deviceIsSecure,
  async updateInApp() {
    const { updateAvailability } = await AppUpdate.getAppUpdateInfo()
    if (updateAvailability === AppUpdateAvailability.UPDATE_AVAILABLE)
      await AppUpdate.performImmediateUpdate()
  },
  openStore: () => AppUpdate.openAppStore(),
  clearCookies: () => CapacitorCookies.clearAllCookies(),
  // On Android the first would read those of the app's own page.
  cookies: url => (session.device.android ? InAppBrowser : CapacitorCookies).getCookies({ url }),
  setCookie: (url, key, value) => CapacitorCookies.setCookie({ url, key, value }),
  // On Android, Chrome 139 ends here and 140 goes on. A user agent without "Chrome/" gives NaN,
  // for which the comparison is false, so the bars are coloured.
  async colourSystemBars(isTopDark, isBottomDark) {
    const { android } = session.device
    // Older web views end where the bars begin, and leave them in the phone's own colours.
    if (android && Number(navigator.userAgent.match(/Chrome\/(\d+)/)?.[1]) < 140) return
    // The style is named after the background: `Dark` puts light signs on a dark bar.
    const styleOn = (isDark: boolean) => (isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light)
    await SystemBars.setStyle({ style: styleOn(isTopDark), bar: SystemBarType.StatusBar })
    // An iPhone would take it for the upper one.
    if (android) await SystemBars.setStyle({ style: styleOn(isBottomDark), bar: SystemBarType.NavigationBar })
  },
  lockOrientation: isLocked =>
    isLocked ? ScreenOrientation.lock({ orientation: 'portrait' }) : ScreenOrientation.unlock(),
  // Gives a function that ends the reception, or undefined where none began. The caller has to
  // keep and call it, or the listener stays.
  async receiveSms(onSms) {
    if (!session.device.android || !(await succeeds(SmsReceiver.startReception()))) return
    const listener = await SmsReceiver.addListener('smsReceived', onSms)
    return () => {
      listener.remove()
      SmsReceiver.stopReception().catch(() => {})
    }
  },
  maySaveFiles: async () => (await Filesystem.requestPermissions()).publicStorage === 'granted',
  async choosePhoto() {
    // It reads formats that no web view knows. A long receipt keeps its width.
    const shape = { quality: 90, targetWidth: 2560, targetHeight: 8000, correctOrientation: true }
    // A choice that fails, for whatever reason, ends like an empty one: with undefined.
    const photo = await Camera.chooseFromGallery(shape).then(
      ({ results }) => results[0],
      () => undefined,
    )
    if (!photo?.webPath) return
    const picture = await (await fetch(photo.webPath)).blob()
    return new File([picture], 'photo.jpg', { type: 'image/jpeg' })
  },
  async keepPhoto(photo) {
    const path = await dataAddressOf(photo)
    if (!session.device.android) return Media.savePhoto({ path })
    const albums = (await Media.getAlbumsPath()).path
    // It fails where the album is there already.
    await succeeds(Media.createAlbum({ name: 'KelvoHR' }))
    return Media.savePhoto({ path, albumIdentifier: `${albums}/KelvoHR` })
  },
  async saveFile(file, name) {
    // `recursive` makes the folder where it is missing. A file of the same name is overwritten.
    const { uri } = await Filesystem.writeFile({
      path: `KelvoHR/${name}`,
      directory: Directory.Documents,
      data: await toBase64(file),
      recursive: true,
    })
    return uri
  },
  openFile: (filePath, contentType) => FileOpener.open({ filePath, contentType }),
  async shareFile(path, name, words) {
    // Closing the share sheet rejects too. An error such as "Share canceled" is therefore dropped,
    // and others reach the caller.
    await Share.share({ title: words?.subject ?? name, text: words?.message, files: [path] }).catch(error => {
      if (!/cancel/i.test(error.message)) throw error
    })
  },
  async deleteFile(path) {
    // The user may have deleted it with another app.
    if (await succeeds(Filesystem.stat({ path }))) await Filesystem.deleteFile({ path })
  },
  // Android takes the name of a package here as well as an address.
  hasApp: async url => (await AppLauncher.canOpenUrl({ url })).value,
  openApp: url => AppLauncher.openUrl({ url }),
  openPage,
  async schedule({ id, title, text, at, group, data }) {
    const { display } = await LocalNotifications.requestPermissions()
    if (display !== 'granted') return
    // Without a time, or with 0, there is no schedule and the notice appears at once.
    // `allowWhileIdle` lets it through while the phone dozes.
    const schedule = at ? { at: new Date(at), allowWhileIdle: true } : undefined
    await LocalNotifications.schedule({
      // An iPhone gives back what is in `extra` alone.
      notifications: [{ id, title, body: text, extra: { ...data, group }, group, schedule }],
    })
  },
  async unschedule(ids) {
    const { notifications } = await LocalNotifications.getPending()
    // No `ids` means all that are pending, but an empty list means none.
    const removed = notifications.filter(({ id }) => !ids || ids.includes(id))
    if (removed.length) await LocalNotifications.cancel({ notifications: removed })
  },
  async dismiss(group) {
    const { notifications } = await LocalNotifications.getDeliveredNotifications()
    // Where the notice has no `group`, the one that `schedule` put into `extra` counts. Without a
    // group asked for, whatever has one matches, and reminders without any stay.
    const shown = notifications.filter(({ extra, group: own = extra?.group }) =>
      group ? own === group : own,
    )
    if (shown.length) await LocalNotifications.removeDeliveredNotifications({ notifications: shown })
    if (!group) await dismissPushed()
  },
  async biometry() {
    // Only a strong sensor can guard a secret.
    const { strongBiometryIsAvailable, biometryType } = await NativeBiometric.isAvailable()
    if (!strongBiometryIsAvailable) return
    // Whatever isn't one of the two face kinds is called a finger.
    return [BiometryType.FACE_ID, BiometryType.FACE_AUTHENTICATION].includes(biometryType) ? 'face' : 'finger'
  },
  authenticate: reason => succeeds(NativeBiometric.verifyIdentity({ reason, title: reason, maxAttempts: 3 })),
  // Ties the secret to the fingers or faces enrolled now; once these change, `releaseSecret`
  // answers 'gone'.
  guardSecret: (key, value) =>
    NativeBiometric.setData({ key, value, accessControl: AccessControl.BIOMETRY_CURRENT_SET }),
  // 'gone' means that the phone has no secret left to release, so asking again won't help.
  // 'refused' covers all other failures, such as a cancelled prompt.
  releaseSecret: (key, reason) =>
    NativeBiometric.getSecureData({ key, reason, title: reason }).then(
      ({ value }) => ({ secret: value }),
      // Android tells of changed fingers only in words.
      ({ code, message }) =>
        Number(code) === BiometricAuthError.NO_PROTECTED_CREDENTIALS_FOUND ||
        /enrollment changed/i.test(message)
          ? 'gone'
          : 'refused',
    ),
  dropSecret: key => NativeBiometric.deleteData({ key }),
  vibrate: duration => Haptics.vibrate({ duration }),
  speak: text => TextToSpeech.speak({ text }),
  // The plugin comes wrapped in an object because a Capacitor plugin is a proxy with a method for
  // whatever name is asked. Handed out bare, it would pass for a promise, and `await` would call
  // its `then`.
  fingerReader: async () => (Capacitor.isPluginAvailable('MFS100Plugin') ? { reader: MFS100Plugin } : {}),
} satisfies Partial<Hardware>

export const phoneNetwork: Network = {
  fetchWithCookies,
  // A check that can't be made gives false, just as a wrong certificate does.
  isCertificateRight: (host, fingerprint) => succeeds(CertificatePinning.check({ host, fingerprint })),
}
