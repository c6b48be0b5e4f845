/*
 * Shows the past check-ins of the objective given in the options, in a sheet. They are fetched for
 * the view, and each becomes a row with its score, author, time and status.
 */
import { dotted } from '#base/lines'
import { html, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { okrBadge } from '../parts'
import { type CheckIn, getCheckInHistory } from './checkIn.server'

const row = ({
  reviewedScore,
  okrStatus,
  employeeName,
  createdOn,
}: CheckIn) => html`<li class="list-group-item">
  <span><b>${reviewedScore}%</b><small>${dotted(employeeName, momentName(createdOn))}</small></span>
  ${okrBadge(okrStatus)}
</li>`

export default class CheckinHistoryView extends View<{ okrId: Id }> {
  /**
   * Takes a function and not a running request, so `Fetched` itself makes the call.
   */
  private checkIns = new Fetched(this, () => getCheckInHistory(this.options.okrId))

  override render() {
    // Without a single check-in, the sheet still opens and says so.
    return sheet(this, {
      title: t('Check-in history'),
      body: this.checkIns.show(all => html`<ul class="list-group">${all.map(row)}</ul>`, {
        empty: { icon: icon('graph-up'), title: t('No check-ins yet') },
      }),
    })
  }
}
