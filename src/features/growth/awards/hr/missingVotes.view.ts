/*
 * Shows HR a button for each nomination that still lacks votes, with the jurors' names; a press
 * opens the reminder for just those people and that nomination. getMissing narrows nominations and
 * approvers first, asks what is pending for each approver left, and turns these lists round, from
 * the nominations of a juror to the jurors of a nomination.
 */
import { getEmployeeCode } from '#base/identity'
import { html, nothing, t, View } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { beside, Fetched } from '#ui/states'
import type { Award, AwardNominee } from '../awards.server'
import { nominationName, nominationsOf, oneOfEach, waitsForJury } from '../nominations'
import { awardRoles } from '../roles'
import { remind } from './forApprovers'
import { getAwardHistoryByBageId, getNomineesByNominatorId, type History } from './hr.server'

interface Options {
  award: Award
  /** One nomination; without it all of the award's. */
  nomineeId?: Id
  /** The award's, where it is known already. */
  history?: History
}

/** Tells HR whose votes are missing beside the own one, and reminds them. */
export default class MissingVotes extends View<Options> {
  /**
   * For anybody but HR the list is empty and no votes are asked for.
   */
  private missing = new Fetched(this, async () => ((await awardRoles()).isHR ? this.getMissing() : []))

  private async getMissing() {
    const { award, nomineeId, history } = this.options
    const { nominee, approver } = history ?? (await getAwardHistoryByBageId(award.badgeId))
    const waiting = nominationsOf(award, nominee).filter(
      one => waitsForJury(one) && (!nomineeId || isSameId(one.nomineeId, nomineeId)),
    )
    // Leaves out the user and the levels nothing waits on: with level 2 pending everywhere,
    // approvers of level 1 are not asked. One nomination without a pending level makes all levels
    // due. Only the listed code is lowered here, so the comparison counts on getEmployeeCode
    // giving lower case.
    const due = approver.filter(
      ({ approverEmpCode, levelNo }) =>
        approverEmpCode.toLowerCase() !== getEmployeeCode() &&
        waiting.some(({ pendingLevelNo }) => !pendingLevelNo || pendingLevelNo === levelNo),
    )
    // Asked by juror: these are few, however many are nominated.
    const asked = await Promise.all(
      due.map(async juror => ({
        juror,
        rows: await getNomineesByNominatorId(award.badgeId, juror, 'Pending'),
      })),
    )
    // A juror on two levels was asked twice and may have the nomination in both lists; the name
    // still stands once.
    const missingOn = (one: AwardNominee) => {
      const lists = asked.filter(({ rows }) => rows.some(row => isSameId(row.nomineeId, one.nomineeId)))
      return oneOfEach(
        lists.map(({ juror }) => juror),
        juror => juror.approverEmpCode,
      )
    }
    // Nominations that none of the asked jurors has pending drop out, so where only the user's own
    // vote is missing nothing shows.
    return waiting.map(one => ({ one, jurors: missingOn(one) })).filter(({ jurors }) => jurors.length)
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
