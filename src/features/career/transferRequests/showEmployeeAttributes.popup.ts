/*
 * Lists the attributes handed to it as lines of name and value, or says that there are none.
 */
import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import type { TransferRequestAttribute } from './transferRequests.server'

const line = ({ name, value }: TransferRequestAttribute) => html`<li class="list-group-item px-0">
  <span><span class="text-body-secondary">${name || 'NA'}:</span> ${value || 'NA'}</span>
</li>`

export default class ShowEmployeeAttributes extends View<{
  name: string
  attributes: TransferRequestAttribute[]
}> {
  override render() {
    // A row with neither name nor value is dropped; where just one is missing, `line` puts NA in
    // its place.
    const rows = this.options.attributes.filter(({ name, value }) => name || value)
    return sheet(this, {
      title: this.options.name || t('Attributes'),
      body: rows.length
        ? html`<ul class="list-group">${rows.map(line)}</ul>`
        : emptyState({ title: t('No attributes mapped.') }),
    })
  }
}
