/*
 * Guards the way to the page where colleagues are asked for feedback. The user's details come
 * first and their grade is tested, then both lists of reasons and the colleagues are loaded side
 * by side. Only when nothing is lacking does it navigate; otherwise the user stays where they are
 * and gets a toast or a popup.
 */
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { isPageLeft, loading } from '#frame/loader'
import { navigate } from '#frame/pages'
import { alert } from '#frame/popups'
import { toastAlert } from '#frame/toast'
import { ajaxErrorCall, isAborted } from '#server/errors'
import { failureText } from '#server/servers'
import { getMyUniverseEmployees } from '../shared/colleagues.server'
import { gradeWeights } from '../shared/grades'
import { getPersonalDetail } from '../shared/pms.server'
import { getInviteReasons, getRejectReasons } from './peers.server'

async function whatIsMissing() {
  // The colleagues are awaited but not kept: a failure to load them is reported like the others,
  // while an empty list stops nobody.
  const [toInvite, toReject] = await Promise.all([
    getInviteReasons(),
    getRejectReasons(),
    getMyUniverseEmployees(),
  ])
  if (!toInvite.length) return t('Feedback reasons master not found. Please connect with HR admin.')
  if (!toReject.length) return t('Feedback rejection master not found. Please connect with HR admin.')
}

/** Leads to the peers' feedback, where the user's grade has it, once all is there that it needs. */
export async function openPeersFeedback() {
  const details = await getPersonalDetail().catch(error => void ajaxErrorCall(error))
  if (!details || isPageLeft()) return
  if (!gradeWeights(details.Grade).peers) return toastAlert(t('Applicable for G4 and above.'))
  // An aborted request is passed on as a rejection; any other failure becomes the text of the
  // popup.
  const message = await whatIsMissing()
    .catch(error => (isAborted(error) ? Promise.reject(error) : failureText(error)))
    .finally(loading())
  // The user may have left during the requests, and must then neither see the popup nor be moved.
  if (isPageLeft()) return
  if (message) alert({ title: t(textMessages.messageTitle.ohSnapTitle), message })
  else navigate('pmsOthersFeedback')
}
