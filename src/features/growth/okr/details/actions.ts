/*
 * Carries out what the details page offers for an objective: opening the key result editor or the
 * comments, and fetching its alignment, activities or team for a popup. When an answer is empty, a
 * short message takes the place of the popup.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { navigate } from '#frame/pages'
import { showPopup, tell } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { activitiesByOkr, getOkrMember, type Okr, okrParentAlignment } from '../okr.server'
import { okrState, openEditor } from '../state'

const { messageSubject } = textMessages

export const navigateKRA = (parent: Okr) =>
  parent.canCreateKeyResult ? openEditor({ mode: 'keyResult', parent }) : tell(messageSubject.cannotCreateKra)

export function showComments(okr: Okr) {
  // The comments page reads this as it is made, so it has to be set before navigating.
  okrState().commented = okr
  navigate('okrCommentsLayout')
}

/**
 * The signal comes from the caller and ends with the objective on show. When the request is called
 * off and rejects, the lines after it don't run, so no popup opens over an objective the user has
 * moved on to.
 */
export async function viewAlignment({ id }: Okr, signal: AbortSignal) {
  const data = await okrParentAlignment(id, signal)
  await (data.length ? showPopup('okrShowAlignment', { data }) : tell(messageSubject.noAlignmentExists))
}

export async function showActivities({ id }: Okr, signal: AbortSignal) {
  const activities = await activitiesByOkr(id, signal)
  if (activities.length) await showPopup('showActivitiesPopup', { activities })
  else toastAlert(t(messageSubject.noActivitiesFound))
}

export async function showTeams({ id }: Okr, signal: AbortSignal) {
  const team = await getOkrMember(id, signal)
  if (team.length) await showPopup('showTeamMembersPopup', { team })
  else toastAlert(t('This objective has no team members.'))
}
