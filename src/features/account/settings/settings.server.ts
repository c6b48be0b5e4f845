import { track, whoAndWhen } from '#device/analytics'
import { isAborted } from '#server/errors'
import { id, list, map, optional, type Read, record, reply, text, unread, yes } from '#server/read'
import { harmless, microService, quiet } from '#server/servers'
import type { CompanyConfiguration } from '#session/company'

/** Tells the maker that a list did not come. */
const reported = <T>(asked: Promise<T>) =>
  asked.catch(error => {
    if (!isAborted(error))
      track(
        'moduleConfig',
        'ModuleConfigSetupFail',
        `Module config failed which called by ${whoAndWhen('-')}`,
      )
    throw error
  })

/** What isn't said to be off is on. */
const unlessOff = map(optional(yes), isActive => isActive ?? true)

const notificationSetting = record({ id, name: text, description: text, isActive: unlessOff })
export type NotificationSetting = Read<typeof notificationSetting>

export const getNotificationSettings = () =>
  reported(
    microService.get('getNotificationSettings', undefined, list(notificationSetting), {
      quiet: true,
      timeout: 30_000,
    }),
  )

export const updateNotificationSetting = (change: Pick<NotificationSetting, 'id' | 'isActive'>) =>
  microService.post('updateNotificationSetting', change, unread, harmless)

/** A part of the app that the user can put away. */
const menuItem = record({
  /** The name of the flag that offers it. */
  code: text,
  name: text,
  isActive: unlessOff,
})
export type MenuItem = Read<typeof menuItem>

export const getMenuItemList = () =>
  reported(microService.get('getMenuItemList', undefined, list(menuItem), quiet))

export const updateMenuItem = (change: Pick<MenuItem, 'code' | 'isActive'>) =>
  microService.post('updateMenuItem', change, unread, harmless)

/** Changes some of the company's switches. */
export const updateAppConfiguration = (change: Partial<CompanyConfiguration>) =>
  microService.post(
    'updateAppConfiguration',
    change,
    map(reply(unread), ({ message }) => message),
    harmless,
  )
