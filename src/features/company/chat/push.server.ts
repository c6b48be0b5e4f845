import deployment from '#deployment'
import type { ChatRecord } from './message'

/** Has the receiver's phone told of a message. The service is not the suite's: no token, no pinned certificate. */
export async function sendPushNotification(envelope: { room: string; msg: ChatRecord }) {
  const { room, msg } = envelope
  const response = await fetch(deployment.pushNotifications, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json; charset=utf-8',
      Authorization: `Basic ${deployment.keys.pushRestApiKey}`,
    },
    body: JSON.stringify({
      contents: { en: `${msg.fromName} : ${msg.msg}` },
      data: envelope,
      priority: 10,
      small_icon: 'notification_icon',
      include_external_user_ids: [room],
      app_id: deployment.pushAppId,
    }),
  }).catch(() => undefined)
  if (!response?.ok) console.warn('The push service did not take a notification:', response?.status)
}
