/*
 * Lists the donors handed over in its options and fetches nothing itself, so the opener must have
 * loaded them. An empty list gives way to an invitation to be the first.
 */
import { html, t, View } from '#frame/view'
import { dayName } from '#ui/dayName'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { Champion } from './organs.server'

/**
 * A donor with no name, or an empty one, appears as "A donor".
 */
const row = ({ employeeName, employeePhoto, branchName, pledgeDate }: Champion) => html`
  <li class="item px-0">
    ${avatar(employeeName, employeePhoto)}
    <span><b>${employeeName || t('A donor')}</b><small>${branchName}</small><small>${dayName(pledgeDate)}</small></span>
  </li>`

export default class Champions extends View<{ donors: Champion[] }> {
  override render() {
    const { donors } = this.options
    return sheet(this, {
      title: t('Champions'),
      body: donors.length
        ? html`<ul class="list-unstyled m-0" tabindex="0">${donors.map(row)}</ul>`
        : emptyState({ title: t('Nobody has pledged yet'), text: t('You can be the first.') }),
    })
  }
}
