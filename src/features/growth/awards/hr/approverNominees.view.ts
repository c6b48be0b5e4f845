/*
 * Lists the nominations that went one way with a single approver, as buttons that hand the pressed
 * one to the caller's onOpen. The options fix award, approver and status for one request, whose
 * rows nominationsOf turns into nominations before render draws them.
 */
import { html, t, View } from '#frame/view'
import { Fetched, failedLine, loadingRows } from '#ui/states'
import type { Award, AwardApprover } from '../awards.server'
import { type AwardNomination, nominationsOf } from '../nominations'
import { nominationLines } from '../rows'
import { type ApprovalStatus, getNomineesByNominatorId } from './hr.server'

interface Options {
  award: Award
  approver: AwardApprover
  status: ApprovalStatus
  onOpen: (one: AwardNomination) => unknown
}

/** What one approver has approved, or rejected. */
export default class ApproverNominees extends View<Options> {
  private nominations = new Fetched(this, async () => {
    const { award, approver, status } = this.options
    return nominationsOf(award, await getNomineesByNominatorId(award.badgeId, approver, status))
  })

  override render() {
    const { value, error } = this.nominations
    if (error)
      return html`<div class="px-3 pb-3">${failedLine(this.nominations, t('No nominee found'))}</div>`
    // An empty array is truthy, so this catches only the time before the rows arrive; a list
    // without rows is left to the next line.
    if (!value) return loadingRows(1)
    if (!value.length) return html`<p class="box mx-3 mb-3">${t('No nominee found')}</p>`
    return html`<div class="list-group">
      ${value.map(
        one => html`<button class="list-group-item list-group-item-action" @click=${() => this.options.onOpen(one)}>
          ${nominationLines(one)}
        </button>`,
      )}
    </div>`
  }
}
