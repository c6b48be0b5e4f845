/*
 * Answers the survey calls and serves short fixed web pages for surveys, radio, reports, the store
 * and learning. The survey lists come from one list per company, which starts empty, and the
 * learning sign-on only returns the path of the learning page.
 */
import type { Survey } from '#features/company/outside/outside.server'
import { type Answers, kept } from '#suite/suite'
import { webPage } from '#suite/webPage'

/** The surveys that wait for everybody; a test may add one. */
export const surveysOf = kept(() => [] as Survey[])

export const microService: Answers['microService'] = {
  // This call and the next read the same list, so a survey added through surveysOf turns up in
  // both.
  getPendingSurveyList: ({ company }) => surveysOf(company),
  getTriggerBaseSurvey: ({ company }) => surveysOf(company),
  surveyInAppLaunch: () => webPage('Surveys', '<p>No survey waits for you.</p>'),
  'survey/*': () => webPage('Survey', '<p>How was your week?</p>'),
}

export const portal: Answers['portal'] = {
  radio: () => webPage('Radio', '<p>Music and news from the plant.</p>'),
  reports: () => webPage('Reports', '<p>The figures of this month.</p>'),
  store: () => webPage('App store', '<p>The productivity app would be installed from here.</p>'),
  learning: () => webPage('Learning portal', '<p>Your courses.</p>'),
}

export const core: Answers['core'] = {
  // The path ends in the key of the learning handler above, so the two have to be renamed
  // together.
  lmsSsoTamrin: () => ({ Message: '/suite/portal/learning' }),
}

/**
 * These names repeat handler keys as plain text, so a renamed handler needs its entry changed here
 * as well.
 */
export const open: Answers['open'] = [
  'getTriggerBaseSurvey',
  'surveyInAppLaunch',
  'survey/*',
  'radio',
  'reports',
  'store',
  'learning',
]
