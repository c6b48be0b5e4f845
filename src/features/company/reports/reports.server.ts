import { microService } from '#server/servers'

/** A report of the reporting service, shown in a frame. */
export interface Report {
  reportId: string
  reportName: string
  /** Grants access to it; `pageName` added to it opens a page. */
  embedUrl: string
  pages: { name: string; displayName: string }[]
}

export const getPowerBiReports = () =>
  microService.get<Report[] | null>('getPowerBiReports', undefined, { quiet: true })
