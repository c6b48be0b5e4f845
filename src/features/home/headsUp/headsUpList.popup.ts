import { html, state, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { getMySentReceivedHeadsup } from './headsUp.server'

declare global {
  interface Popups {
    headsUpList: HeadsUpList
  }
}

export default class HeadsUpList extends View {
  @state() private type: 'received' | 'sent' = 'received'

  private list = new Fetched(this, () => getMySentReceivedHeadsup(this.type))

  private choose(type: 'received' | 'sent') {
    this.type = type
    this.list.loadAnew()
  }

  private chip(type: 'received' | 'sent', label: string) {
    return html`<button
      class="chip ${this.type === type ? 'active' : ''}"
      aria-pressed=${this.type === type}
      @click=${() => this.choose(type)}
    >
      ${label}
    </button>`
  }

  override render() {
    return sheet(this, {
      title: t('Heads-up'),
      body: html`
        <div class="strip mb-2">${this.chip('received', t('Received'))}${this.chip('sent', t('Sent'))}</div>
        ${this.list.show(
          all => html`
            <div class="list-group">
              ${all.map(
                ({ employeeName, employeePhoto, reason, createdDate }) => html`
                  <div class="list-group-item px-0">
                    ${avatar(employeeName, employeePhoto)}
                    <span
                      ><b>${reason}</b
                      ><small>${[employeeName, momentName(createdDate)].filter(Boolean).join(', ')}</small></span
                    >
                  </div>`,
              )}
            </div>`,
          {
            empty: {
              icon: html`<i class="bi bi-broadcast"></i>`,
              title: t('No heads-up yet'),
              text: t('Notices of the last days appear here.'),
            },
          },
        )}`,
    })
  }
}
