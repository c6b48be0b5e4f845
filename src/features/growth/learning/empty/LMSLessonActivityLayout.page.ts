/*
 * Registers `LMSLessonActivityLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSLessonActivityLayout: LMSLessonActivityLayout
  }
}

export default class LMSLessonActivityLayout extends EmptyPage {}
