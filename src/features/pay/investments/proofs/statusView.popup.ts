import { TrackingSheet } from './trackingSheet'

declare global {
  interface Popups {
    statusView: StatusView
  }
}

/** The batches of one investment type. */
export default class StatusView extends TrackingSheet {}
