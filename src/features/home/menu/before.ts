/*
 * Runs what has to happen before the rewards, awards and appraisal pages open: it asks the server
 * and leaves the answer in sessionVars, where the page finds it. An answer that can't be used ends
 * in a message and a thrown aborted(), so whatever was to follow in the caller doesn't run. The
 * menu's table in entries.ts names these functions as an entry's before or awaited step.
 */
import { settings } from '#base/settings'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { sessionVars } from '#base/vars'
import { GetDashboardConfiguration } from '#features/growth/rewards/configuration'
import { alert } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { aborted } from '#server/errors'
import { hasKeptLogin } from '#session/keptSession'
import { logoutApp } from '#session/logout'
import { hasAssessmentYears, holdAssessmentYears } from './assessmentYears'
import { type AwardRoles, getYearMasterApi, rnrGetUserRoles } from './menu.server'

declare global {
  interface SessionVars {
    rnrNewDashboardConfiguration: AwardRoles
    rnrCurrentSelectedTab: string
    cdsAssessmentYearId: number
  }
}

const { messageTitle } = textMessages

/** Tells of a refusal and ends what needed the answer. */
async function refused(title: string, message: string): Promise<never> {
  await alert({ title: t(title), message })
  throw aborted()
}

/** A kept sign-in signs in again by itself; everybody else gets to the login page. */
function endTimedOutSession(): never {
  const isKept = hasKeptLogin()
  // Without the hash the browser loads the whole document again instead of moving within it. The
  // script runs on until then, so the toast and the throw below still happen.
  if (isKept) location.replace(location.pathname + location.search)
  else logoutApp()
  toastAlert(t('Your current session timed out'), isKept ? 8000 : 3000)
  throw aborted()
}

/** The data of the rewards service's good answer. */
async function rewards<T>({ code, data, message }: { code: number; data?: T; message: string }) {
  if (code === 1 && data) return data
  if (message === 'Invalid subscription name') endTimedOutSession()
  return refused(
    messageTitle.errorTitle,
    message || t('Some error in fetching data for dashboard configuration.'),
  )
}

export async function beforeRewards() {
  // A refusal throws before anything is assigned, so the next opening asks again.
  sessionVars.rnrDashboardConfiguration ??= await rewards(await GetDashboardConfiguration({ anyCode: true }))
  if (!settings.isAmbraApp) return
  sessionVars.rnrGemActivityView = 'timeline'
  sessionVars.gemsReceivedGivenFilterValue = '2'
}

/** The award dashboard opens on what the user does for awards. */
export async function beforeAwards() {
  const roles = await rewards(await rnrGetUserRoles())
  sessionVars.rnrNewDashboardConfiguration = roles
  // The first role that fits wins: a nominator who also approves starts on 'nominate' and
  // 'current'. Without a role, Object.assign gets a falsy value and leaves the session as it was.
  const start = roles.isNominator
    ? { rnrCurrentView: 'nominate', rnrCurrentSelectedTab: 'current' }
    : roles.isApprover
      ? { rnrCurrentView: 'approve', rnrCurrentSelectedTab: 'pending' }
      : roles.isHR && { rnrCurrentView: 'hr' }
  Object.assign(sessionVars, start)
}

export function showAwaitedVotes() {
  // Has to run after beforeAwards, which stores the roles and would overwrite this view.
  if (sessionVars.rnrNewDashboardConfiguration?.isApprover)
    Object.assign(sessionVars, { rnrCurrentView: 'approve', rnrCurrentSelectedTab: 'pending' })
}

/** Role appraisal starts with the latest year. */
export async function beforeAppraisal() {
  if (!hasAssessmentYears()) {
    const { code, data, message } = await getYearMasterApi()
    if (code !== 1 || !data.length)
      return refused(
        messageTitle.ohSnapTitle,
        t(message || 'Something is technically wrong, please try again'),
      )
    holdAssessmentYears(data)
  }
  sessionVars.cdsAssessmentYearId = sessionVars.finYearList?.[0]?.id
}
