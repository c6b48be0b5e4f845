/*
 * Registers `LMSLeaderboardLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSLeaderboardLayout: LMSLeaderboardLayout
  }
}

export default class LMSLeaderboardLayout extends EmptyPage {}
