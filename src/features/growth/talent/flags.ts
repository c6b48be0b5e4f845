/*
 * Tells which parts of the talent pages are on; only the exact value "Y" counts, and missing flags
 * mean off.
 */
import { settings } from '#base/settings'
import { sessionVars } from '#base/vars'

const isOn = (flag: string) => sessionVars.pageNavigationObject?.[flag] === 'Y'

export const hasPerformance = () => isOn('PMS')

export const hasLearningSummary = () => isOn('KelvoLearn') || isOn('KelvoLearnApp')

export const hasCourseList = () => isOn('KelvoLearn') || !!settings.testing_mode
