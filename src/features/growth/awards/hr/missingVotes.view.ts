import { getEmployeeCode } from '#base/identity'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { beside, Fetched } from '#ui/states'
import type { Award, AwardApprover } from '../awards.server'
import { getNomineeDetailWithComments } from '../nomination/nomination.server'
import { hasVoted } from '../nomination/rules'
import { type AwardNomination, nominationName, nominationsOf, oneOfEach, waitsForJury } from '../nominations'
import { awardRoles } from '../roles'
import { remind } from './forApprovers'
import { getAwardHistoryByBageId } from './hr.server'

interface Options {
  award: Award
  /** One nomination; without it all of the award's. */
  nomineeId?: Id
}

/** The others who have yet to vote on a nomination that waits for its jury. */
async function othersMissing(one: AwardNomination, approvers: AwardApprover[]) {
  const { comments } = await getNomineeDetailWithComments(one.nomineeId)
  const missing = approvers.filter(({ approverEmpCode, levelNo }) => {
    const code = approverEmpCode.toLowerCase()
    const isDue = !one.pendingLevelNo || levelNo === one.pendingLevelNo
    return isDue && code !== getEmployeeCode() && !hasVoted(comments, code, levelNo)
  })
  return { one, jurors: oneOfEach(missing, juror => juror.approverEmpCode) }
}

/** Tells HR whose votes are missing, and reminds them. */
export default class MissingVotes extends View<Options> {
  private missing = new Fetched(this, async () => ((await awardRoles()).isHR ? this.getMissing() : []))

  private async getMissing() {
    const { award, nomineeId } = this.options
    const { nominee, approver } = await getAwardHistoryByBageId(award.badgeId)
    const waiting = nominationsOf(award, nominee).filter(
      one => waitsForJury(one) && (!nomineeId || isSameId(one.nomineeId, nomineeId)),
    )
    const missing = await Promise.all(waiting.map(one => othersMissing(one, approver)))
    return missing.filter(({ jurors }) => jurors.length)
  }

  override render() {
    return beside(
      this.missing,
      missing =>
        missing.length
          ? html`<div class="list-group my-2">
              ${missing.map(
                ({ one, jurors }) => html`<button
                  class="list-group-item list-group-item-action"
                  type="button"
                  @click=${() => remind(this.options.award, jurors, one)}
                >
                  <span>
                    <small>${t('Not voted yet on {names}', { names: nominationName(one) })}</small>
                    <span>${jurors.map(one => one.approverName).join(', ')}</span>
                    <b class="text-primary">${t('Send reminder')}</b>
                  </span>
                  <i class="bi bi-chevron-right"></i>
                </button>`,
              )}
            </div>`
          : html`${nothing}`,
      t('The votes did not load'),
    )
  }
}
