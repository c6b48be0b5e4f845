/*
 * Draws the log of a separation as one card per transaction, in the order in which the details
 * bring them. content hands each entry to step, which sets out what was done, by whom and when,
 * and lets remarks and files follow underneath. An empty log gives a placeholder text instead of
 * an empty page.
 */
import { html, nothing, t } from '#frame/view'
import { momentName } from '#ui/dayName'
import { icon } from '#ui/icon'
import { avatar, faceOf } from '#ui/person'
import { emptyState } from '#ui/states'
import { letterControl } from '../letters'
import { filesOf } from '../remarks'
import type { SeparationDetails, TransactionLog } from '../separation.server'
import { SeparationPage } from '../separationPage'

/** Every step of the separation, with its letter and its waiver. */
export default class TransactionDetails extends SeparationPage {
  protected readonly viewLabel = 'e-Sep-transactionDetails'
  protected override readonly tab = 'eResignTransactionDetails'

  private step(log: TransactionLog) {
    const { action, actionBy, actionByCode, actionDate, remarks } = log
    // Taken once, because the same list decides whether the card gets a body at all and what is in
    // it. An entry with neither remarks nor files ends after its heading.
    const files = filesOf(log)
    return html`<article class="card">
      <div class="item">
        ${avatar(actionBy, faceOf(actionByCode))}
        <span><b>${action}</b><small>${actionBy}</small><small>${momentName(actionDate)}</small></span>
      </div>
      ${
        remarks || files.length
          ? html`<div class="card-body pt-0 stack">
              ${remarks ? html`<p class="mb-0 text-break">${remarks}</p>` : nothing}
              ${files.map(file => letterControl(this, file.label, file))}
            </div>`
          : nothing
      }
    </article>`
  }

  protected content({ transactionLogs }: SeparationDetails) {
    return transactionLogs.length
      ? html`${transactionLogs.map(log => this.step(log))}`
      : emptyState({
          icon: icon('clock-history'),
          title: t('No transactions yet'),
          text: t('Each step of a separation appears here.'),
        })
  }
}
