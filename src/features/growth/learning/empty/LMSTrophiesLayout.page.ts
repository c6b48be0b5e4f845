/*
 * Registers `LMSTrophiesLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSTrophiesLayout: LMSTrophiesLayout
  }
}

export default class LMSTrophiesLayout extends EmptyPage {}
