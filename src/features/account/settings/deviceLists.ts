import { showPopup } from '#frame/popups'
import { getActiveSessions, getRegisterDeviceForNotification } from './devices.server'

export const showActiveSessions = async () =>
  showPopup('activeSessions', { data: await getActiveSessions(), source: 'sessions' })

export const showNotificationActiveDevices = async () =>
  showPopup('activeSessions', { data: await getRegisterDeviceForNotification(), source: 'pushNotification' })
