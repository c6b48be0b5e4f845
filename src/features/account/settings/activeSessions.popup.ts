import { dotted } from '#base/lines'
import { showPopup } from '#frame/popups'
import { html, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { type ActiveDevice, deactivateDeviceForPushNotification, logoutSession } from './devices.server'

interface Options {
  data: ActiveDevice[]
  source: 'sessions' | 'pushNotification'
}

/** The devices on which the user is signed in, or which get their notifications. */
export default class ActiveSessions extends View<Options> {
  @state() private ended: Id[] = []

  private async end(id: Id) {
    if (this.options.source === 'pushNotification') await deactivateDeviceForPushNotification(id)
    else await logoutSession(id)
    this.ended = [...this.ended, id]
  }

  override render() {
    const isPush = this.options.source === 'pushNotification'
    const devices = this.options.data
      .filter(({ id }) => !this.ended.includes(id))
      .toSorted((one, other) => Number(other.isCurrent) - Number(one.isCurrent))
    return sheet(this, {
      title: isPush ? t('Devices with notifications') : t('Active sessions'),
      body: devices.length
        ? html`<div class="list-group">${devices.map(device => this.row(device, isPush ? t('Turn off') : t('Log out')))}</div>`
        : emptyState({
            icon: html`<i class="bi bi-phone"></i>`,
            title: isPush ? t('No device gets notifications') : t('You are not signed in anywhere else'),
          }),
      foot: isPush
        ? undefined
        : html`<button class="btn btn-light w-100" @click=${() => showPopup('changePasswordPopupView')}>
            ${t('Change password')}
          </button>`,
    })
  }

  private row({ id, model, platform, lastActive, isCurrent }: ActiveDevice, action: string) {
    return html`
      <div class="list-group-item px-0">
        <span class="icon"><i class="bi bi-phone"></i></span>
        <span><b>${model}</b><small>${dotted(platform, momentName(lastActive))}</small></span>
        ${
          isCurrent && this.options.source === 'sessions'
            ? badge('success', 'This device')
            : html`<button class="btn btn-light btn-sm" aria-label="${action}: ${model}" @click=${() => this.end(id)}>
                ${action}
              </button>`
        }
      </div>`
  }
}
