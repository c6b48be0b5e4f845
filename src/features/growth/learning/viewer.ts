import { openInApp } from '#device/browser'
import { settings } from '#session/settings'

declare global {
  interface Settings {
    /** An online viewer for the files of the learning server. */
    documentViewerUrl: string
  }
}

export const viewerAddress = (viewer: string, link: string) =>
  `${viewer}/gview?embedded=true&url=${encodeURIComponent(link.replaceAll(' ', '%20'))}`

/** Shows a file of the learning server over the app. */
export const openInViewer = (link: string) => openInApp(viewerAddress(settings.documentViewerUrl ?? '', link))
