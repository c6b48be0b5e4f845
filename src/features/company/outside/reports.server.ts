import { list, type Read, record, text } from '#server/read'
import { microService, quiet } from '#server/servers'

/** A report of the reporting service, shown in a frame. */
const report = record({
  reportName: text,
  /** Grants access to it; `pageName` added to it opens a page. */
  embedUrl: text,
  pages: list(record({ name: text, displayName: text })),
})
export type Report = Read<typeof report>

export const getPowerBiReports = () => microService.get('getPowerBiReports', undefined, list(report), quiet)
