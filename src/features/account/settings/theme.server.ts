import { microService } from '#server/servers'
import type { ThemeRecord } from '#session/theme'

export const UpdateThemeConfiguration = (record: ThemeRecord) =>
  microService.put<ThemeRecord>('UpdateThemeConfiguration', record, { quiet: true, anyCode: true })
