import { microService } from '../../server/servers'
import type { CompanyConfiguration } from '../../session/company'

export interface NotificationSetting {
  id: number
  name: string
  description: string
  isActive: boolean
}

export const getNotificationSettings = () =>
  microService.get<NotificationSetting[] | null>('getNotificationSettings', undefined, {
    quiet: true,
    timeout: 30_000,
  })

export const updateNotificationSetting = (change: Pick<NotificationSetting, 'id' | 'isActive'>) =>
  microService.post('updateNotificationSetting', change)

/** A part of the app that the user can put away. */
export interface MenuItem {
  /** The name of the flag that offers it. */
  code: string
  name: string
  isActive: boolean
}

export const getMenuItemList = () =>
  microService.get<MenuItem[] | null>('getMenuItemList', undefined, { quiet: true })

export const updateMenuItem = (change: Pick<MenuItem, 'code' | 'isActive'>) =>
  microService.post('updateMenuItem', change)

/** Changes some of the company's switches. */
export const updateAppConfiguration = (change: Partial<CompanyConfiguration>) =>
  microService.post('updateAppConfiguration', change)
