import { reply } from '#server/read'
import { microService } from '#server/servers'
import { type ThemeRecord, themeRecord } from '#session/theme'

export const UpdateThemeConfiguration = (record: ThemeRecord) =>
  microService.put('UpdateThemeConfiguration', record, reply(themeRecord), { quiet: true, anyCode: true })
