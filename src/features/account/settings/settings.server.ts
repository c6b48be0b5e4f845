import { isAborted } from '#server/errors'
import { microService } from '#server/servers'
import { track, whoAndWhen } from '#session/analytics'
import type { CompanyConfiguration } from '#session/company'

/** Tells the maker that a list did not come. */
const reported = <T>(list: Promise<T>) =>
  list.catch(error => {
    if (!isAborted(error))
      track(
        'moduleConfig',
        'ModuleConfigSetupFail',
        `Module config failed which called by ${whoAndWhen('-')}`,
      )
    throw error
  })

export interface NotificationSetting {
  id: number
  name: string
  description: string
  isActive: boolean
}

export const getNotificationSettings = () =>
  reported(
    microService.get<NotificationSetting[] | null>('getNotificationSettings', undefined, {
      quiet: true,
      timeout: 30_000,
    }),
  )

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
  reported(microService.get<MenuItem[] | null>('getMenuItemList', undefined, { quiet: true }))

export const updateMenuItem = (change: Pick<MenuItem, 'code' | 'isActive'>) =>
  microService.post('updateMenuItem', change)

/** Changes some of the company's switches. */
export const updateAppConfiguration = (change: Partial<CompanyConfiguration>) =>
  microService.post('updateAppConfiguration', change)
