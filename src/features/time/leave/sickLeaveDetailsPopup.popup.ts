import { html, t, View } from '#frame/view'
import { sheet } from '#ui/sheet'

declare global {
  interface Popups {
    sickLeaveDetailsPopup: SickLeaveDetails
  }
}

/** The pay that is deducted for each stretch of a sick leave: "from days,to days,percent". */
export default class SickLeaveDetails extends View<{ content?: string[] }> {
  override render() {
    const { content = [] } = this.options
    return sheet(this, {
      title: t('Sick leave details'),
      body: html`
        <table class="table">
          <thead>
            <tr>
              <td></td>
              <th>${t('From Days')}</th>
              <th>${t('To Days')}</th>
              <th>${t('Deduction in %')}</th>
            </tr>
          </thead>
          <tbody>
            ${content.map((slab, index) =>
              slab.includes(',')
                ? html`<tr>
                    <th>${t('Slab')} ${index + 1}</th>
                    ${slab.split(',').map(value => html`<td>${value}</td>`)}
                  </tr>`
                : html``,
            )}
          </tbody>
        </table>`,
    })
  }
}
