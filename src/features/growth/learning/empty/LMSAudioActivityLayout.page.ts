/*
 * Registers `LMSAudioActivityLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSAudioActivityLayout: LMSAudioActivityLayout
  }
}

export default class LMSAudioActivityLayout extends EmptyPage {}
