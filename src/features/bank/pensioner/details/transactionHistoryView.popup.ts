/*
 * Shows, in a sheet, the changes that were asked for at the address in the `url` option. `Fetched`
 * holds what `getTransactions` brings for it, and `entry` turns each transaction into a row with
 * its description, day, decision, changed fields and remark. With no transactions the sheet says
 * so instead of showing a list.
 */
import { html, t, View } from '#frame/view'
import { decisionBadge } from '#ui/badge'
import { dayName } from '#ui/dayName'
import { facts } from '#ui/facts'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { getTransactions, type PensionerTransaction } from './details.server'
import { isRead } from './fields'

/**
 * Changes that `isRead` turns down are dropped before the rest become pairs of label and value. A
 * missing value shows as "-" on either side: a city filled in for the first time reads "Pune" with
 * "Before: -".
 */
const entry = ({ description, requestedOn, status, remark, changes }: PensionerTransaction) => html`
  <li class="stack border-top py-3">
    <div class="d-flex flex-wrap align-items-center justify-content-between gap-2">
      <span><b class="d-block">${t(description)}</b><small>${dayName(requestedOn)}</small></span>
      ${decisionBadge(status)}
    </div>
    ${facts(
      changes
        .filter(isRead)
        .map(({ fieldDescription, oldValue, newValue }) => [
          fieldDescription,
          html`${newValue || '-'} <small class="d-block fw-normal">${t('Before')}: ${oldValue || '-'}</small>`,
        ]),
    )}
    ${facts({ "Approver's remark": remark })}
  </li>`

/** The changes that were asked for in a section. */
export default class ChangeHistory extends View<{ url: string }> {
  private changes = new Fetched(this, () => getTransactions(this.options.url))

  override render() {
    return sheet(this, {
      title: t('History'),
      body: this.changes.show(all => html`<ul class="list-unstyled mb-0">${all.map(entry)}</ul>`, {
        empty: { title: t('No changes yet'), text: t('The changes that you send appear here.') },
      }),
    })
  }
}
