/*
 * Shows the past nominations of one type in a sheet, each as a table of nominees under its day and
 * decision. The list is fetched for the nomination given in the options, and the sheet shows the
 * outcome: the tables, or a line saying that nothing was saved.
 */
import { textMessages } from '#base/texts'
import { html, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayText } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { table } from '#ui/table'
import { getNominationHistory, type Nomination, type PastNomination } from './nominations.server'
import { shareText } from './shares'

function viewHistoryTable({ nominatedOn, status, nominees }: PastNomination, index: number) {
  // A nomination without a readable date is headed 'Nomination'. The number in the table's label,
  // such as '1. 26 Dec 2026', keeps two sets of the same day apart.
  const day = dayText(nominatedOn) || t('Nomination')
  return html`<div>
    <div class="d-flex align-items-center justify-content-between">
      <h2>${day}</h2>
      ${decisionBadge(status)}
    </div>
    ${table({
      label: `${index + 1}. ${day}`,
      rows: nominees,
      columns: [
        { label: t('Name'), cell: one => one.nameOfNominee || '-' },
        { label: t('Relation'), cell: one => one.nominationRelation || '-' },
        { label: t('Share'), cell: one => shareText(one.share), isNumber: true },
      ],
    })}
  </div>`
}

export default class NominationHistory extends View<{ nomination: Nomination }> {
  /**
   * The nomination is read from the options when the request is made.
   */
  private history = new Fetched(this, () => getNominationHistory(this.options.nomination))

  override render() {
    return sheet(this, {
      title: t('{name} Nomination History', { name: t(this.options.nomination.description) }),
      body: this.history.show(all => html`<div class="form">${all.map(viewHistoryTable)}</div>`, {
        empty: { title: t(textMessages.messages.noSavedNominations) },
      }),
      foot: html`<button class="btn btn-light w-100" @click=${() => this.close()}>
        ${t(textMessages.messageButton.cancel)}
      </button>`,
    })
  }
}
