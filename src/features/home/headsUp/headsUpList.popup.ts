/*
 * Lists heads-ups in a sheet, with two chips to switch between those received and those sent. The
 * chosen chip is the view's state; the list follows it and asks the server for that kind. Both
 * kinds come in the same shape, so one template draws them, and the name is the sender's or the
 * recipient's depending on the chip.
 */
import { inOneLine } from '#base/lines'
import { html, state, t, View } from '#frame/view'
import { momentName } from '#ui/dayName'
import { Following } from '#ui/following'
import { avatar } from '#ui/person'
import { sheet } from '#ui/sheet'
import { chips } from '#ui/tabs'
import { getMySentReceivedHeadsup } from './headsUp.server'

export default class HeadsUpList extends View {
  /**
   * The values are the very ones getMySentReceivedHeadsup sends to the server, so a chip's value
   * must not be renamed on its own.
   */
  @state() private type: 'received' | 'sent' = 'received'

  /**
   * The type is handed over as a function so that the current one is read: a plain value would
   * stay at 'received' whatever chip is tapped.
   */
  private list = new Following(this, () => this.type, getMySentReceivedHeadsup)

  override render() {
    return sheet(this, {
      title: t('Heads-up'),
      body: html`
        ${chips({
          label: t('Heads-up'),
          value: this.type,
          choices: [
            { value: 'received', label: t('Received') },
            { value: 'sent', label: t('Sent') },
          ],
          onChange: type => {
            this.type = type
          },
        })}
        ${this.list.show(
          all => html`
            <div class="list-group">
              ${all.map(
                ({ employeeName, employeePhoto, reason, createdDate }) => html`
                  <div class="list-group-item px-0">
                    ${avatar(employeeName, employeePhoto)}
                    <span
                      ><b>${reason}</b
                      ><small>${inOneLine(employeeName, momentName(createdDate))}</small></span
                    >
                  </div>`,
              )}
            </div>`,
          {
            empty: {
              icon: html`<i class="bi bi-broadcast"></i>`,
              title: t('No heads-up yet'),
              text: t('Notices of the last few days appear here.'),
            },
          },
        )}`,
    })
  }
}
