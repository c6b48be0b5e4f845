import { settings } from '#base/settings'
import { openInApp } from '#device/browser'

declare global {
  interface Settings {
    /** An online viewer for the files of the learning server. */
    documentViewerUrl: string
  }
}

/** `space` is what stands for a space in the link before that is encoded. */
export const viewerAddress = (viewer: string, link: string, space = '%20') =>
  `${viewer}/gview?embedded=true&url=${encodeURIComponent(link.replaceAll(' ', space))}`

/** Shows a file of the learning server over the app. */
export const openInViewer = (link: string, space?: string) =>
  openInApp(viewerAddress(settings.documentViewerUrl ?? '', link, space))
