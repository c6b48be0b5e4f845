/*
 * Registers `LMSScormPlayerLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSScormPlayerLayout: LMSScormPlayerLayout
  }
}

export default class LMSScormPlayerLayout extends EmptyPage {}
