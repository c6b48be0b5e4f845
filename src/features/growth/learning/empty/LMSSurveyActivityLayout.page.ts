/*
 * Registers `LMSSurveyActivityLayout` among the pages, showing only the shared empty state.
 */
import { EmptyPage } from './emptyPage'

declare global {
  interface Pages {
    LMSSurveyActivityLayout: LMSSurveyActivityLayout
  }
}

export default class LMSSurveyActivityLayout extends EmptyPage {}
