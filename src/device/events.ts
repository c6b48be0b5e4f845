import { App } from '@capacitor/app'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications } from '@capacitor/push-notifications'
import type { PhoneEvents } from './hardware'

/** Hands on what the phone tells the app; fails where its plugins don't answer. */
export async function listen(events: PhoneEvents) {
  await App.addListener('backButton', events.onBack)
  await App.addListener('pause', events.onPause)
  await App.addListener('resume', events.onResume)
  await App.addListener('appUrlOpen', ({ url }) => events.onLink(url))
  await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
    events.onTap({ ...notification.extra, data: notification.extra }),
  )
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    events.onTap(notification.data ?? {}),
  )
  await PushNotifications.addListener('registration', ({ value }) => events.onPushId(value))
}

/** Asks whether notifications may be shown, and then for the phone's id at the push service. */
export async function registerForPush() {
  const { receive } = await PushNotifications.requestPermissions()
  if (receive === 'granted') await PushNotifications.register()
}
