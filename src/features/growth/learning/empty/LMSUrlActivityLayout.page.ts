/*
 * Registers `LMSUrlActivityLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSUrlActivityLayout: LMSUrlActivityLayout
  }
}

export default class LMSUrlActivityLayout extends EmptyPage {}
