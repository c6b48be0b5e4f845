/*
 * Registers `LMSTakePhotographs` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSTakePhotographs: LMSTakePhotographs
  }
}

export default class LMSTakePhotographs extends EmptyPage {}
