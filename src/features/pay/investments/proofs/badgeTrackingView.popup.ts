import { TrackingSheet } from './trackingSheet'

declare global {
  interface Popups {
    badgeTrackingView: BadgeTrackingView
  }
}

/** The history of one batch. */
export default class BadgeTrackingView extends TrackingSheet {}
