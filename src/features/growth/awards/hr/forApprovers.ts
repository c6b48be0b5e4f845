/*
 * Lets HR act for several approvers at once: remind them, or decide everything that waits for
 * them. remind opens the popup and gives it the request to run. decideAll gathers the waiting
 * nominations, asks for one decision, sends it for each and reports refusals; where there was a
 * comment it asks again for the refused ones, until none is left or HR closes the question.
 */
import { inOneLine } from '#base/lines'
import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { loading } from '#frame/loader'
import { alert, showSecondPopup, tell } from '#frame/popups'
import { isAborted } from '#server/errors'
import { insist } from '#server/insist'
import { failureText } from '#server/servers'
import type { Award, AwardApprover } from '../awards.server'
import { askForDecision, type ChosenDecision, nominationInWords, toastDone } from '../nomination/decide'
import { decideAsHR } from '../nomination/nomination.server'
import { type AwardNomination, nominationName, nominationsOf, oneOfEach } from '../nominations'
import { awardName } from '../rows'
import { getNomineesByNominatorId, sendReminder } from './hr.server'

/** Gives true once the reminder is sent. Somebody who sits on two levels gets it once. */
export function remind(award: Award, approvers: AwardApprover[], one?: AwardNomination) {
  const { badgeId } = award
  const people = oneOfEach(approvers, one => one.approverEmpCode)
  const sendToEmpCode = people.map(one => one.approverEmpCode)
  // Approvers without a mail address drop out here, so the two lists must not be matched by
  // position: three people, one without an address, give three codes and two addresses.
  const sendToMail = people.map(one => one.approverEmail).filter(Boolean)
  return showSecondPopup('confirmReminder', {
    badgeId,
    nomineeId: one?.nomineeId,
    about: inOneLine(awardName(award), one && nominationName(one)),
    people,
    send: async (words: { subject: string; description: string }) =>
      toastDone(await sendReminder({ badgeId, sendToEmpCode, sendToMail, ...words }), 2000),
  })
}

/**
 * One nomination may wait for several of these approvers and would then be decided twice; lists of
 * 7, 8 and 8, 9 give 7, 8, 9. One failed request fails the whole, so no partial list comes back.
 */
async function waitingFor(award: Award, approvers: AwardApprover[]) {
  const lists = await insist(
    () => Promise.all(approvers.map(one => getNomineesByNominatorId(award.badgeId, one, 'Pending'))),
    'The nominations did not load.',
  )
  return oneOfEach(
    lists.flatMap(rows => nominationsOf(award, rows)),
    one => one.nomineeId,
  )
}

/** Sends one decision for each, and gives those that were refused, with why. */
async function decideEach({ badgeId }: Award, nominations: AwardNomination[], decision: ChosenDecision) {
  const refused: { one: AwardNomination; why: string }[] = []
  const done = loading()
  try {
    for (const one of nominations)
      await decideAsHR({ badgeId, nomineeId: one.nomineeId, ...decision }, true).catch(error => {
        // An aborted request is no refusal: it ends the loop, and the loader still goes away in
        // finally.
        if (isAborted(error)) throw error
        refused.push({ one, why: failureText(error) })
      })
  } finally {
    done()
  }
  return refused
}

/** HR decides all that waits for these approvers. Gives true where anything was sent. */
export async function decideAll(award: Award, approvers: AwardApprover[], isApproval: boolean) {
  const { errorTitle, failureTitle } = textMessages.messageTitle
  let waiting = await waitingFor(award, approvers)
  if (!waiting.length) return void (await tell('Nothing is waiting for the chosen approvers.', errorTitle))

  for (let typed: string | undefined; ; ) {
    const what = `${waiting.length} ${t(waiting.length === 1 ? 'nomination' : 'nominations')}`
    const question = `${t(isApproval ? 'Approve' : 'Reject')} ${what}?`
    const told = await Promise.all(waiting.map(nominationInWords))
    const decision = await askForDecision(question, told.join('\n\n'), isApproval, typed)
    // Closed in the first round, nothing was sent and this gives false; in a later round typed
    // holds the earlier comment and decisions went out already, so it gives true.
    if (!decision) return typed !== undefined
    const refused = await decideEach(award, waiting, decision)
    if (!refused.length) toastDone(`${what} ${t(isApproval ? 'approved' : 'rejected')}`)
    else
      await alert({
        title: `${t(failureTitle)}: ${t('{count} of {total}', { count: refused.length, total: waiting.length })}`,
        message: refused.map(({ one, why }) => `${nominationName(one)}: ${why}`).join('\n'),
      })
    if (!refused.length || !decision.comment) return true
    // The comment comes back for those that were refused.
    const left = refused.map(({ one }) => one.nomineeId)
    // Asked anew, as a refused nomination may have been decided elsewhere meanwhile: of five sent
    // and two refused, of which one no longer waits, the next round holds one.
    waiting = (await waitingFor(award, approvers)).filter(({ nomineeId }) => left.includes(nomineeId))
    if (!waiting.length) return true
    typed = decision.comment
  }
}
