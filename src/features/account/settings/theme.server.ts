/*
 * Sends a theme record to the micro service to be stored, and reduces the reply to its data, its
 * message and whether it was saved, which holds for code 1 alone.
 */
import { map, reply } from '#server/read'
import { harmless, microService } from '#server/servers'
import { type ThemeRecord, themeRecord } from '#session/theme'

export const UpdateThemeConfiguration = (record: ThemeRecord) =>
  microService.put(
    'UpdateThemeConfiguration',
    record,
    map(reply(themeRecord), ({ code, data, message }) => ({ isSaved: code === 1, data, message })),
    { quiet: true, anyCode: true, ...harmless },
  )
