/*
 * Opens the same popup for the active sessions or for the devices that get notifications; source
 * tells it which list it holds.
 */
import { showPopup, showSecondPopup } from '#frame/popups'
import { getActiveSessions, getRegisterDeviceForNotification } from './devices.server'

/**
 * The list is fetched first, so a failed request opens no popup.
 */
export const showActiveSessions = async () =>
  showPopup('activeSessions', { data: await getActiveSessions(), source: 'sessions' })

const showNotified = async (show: typeof showPopup) =>
  show('activeSessions', { data: await getRegisterDeviceForNotification(), source: 'pushNotification' })

export const showNotificationActiveDevices = () => showNotified(showPopup)
/** Over a dialog, which is there again afterwards. */
export const showNotifiedOver = () => showNotified(showSecondPopup)
