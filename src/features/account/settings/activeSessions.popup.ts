/*
 * Lists devices and lets the user end each one's session or its notifications, depending on the
 * source given in the options. The list itself comes in ready-made; a device that was ended is
 * remembered by its id and filtered out at the next render, without asking the server again. For
 * sessions the sheet also offers the ways to notifications, M-PINs and the password, which outlast
 * a logout.
 */
import { dotted } from '#base/lines'
import { navigate } from '#frame/pages'
import { showSecondPopup } from '#frame/popups'
import { html, nothing, state, t, View } from '#frame/view'
import type { Id } from '#server/read'
import { badge } from '#ui/badge'
import { momentName } from '#ui/dayName'
import { sheet } from '#ui/sheet'
import { emptyState } from '#ui/states'
import { showNotifiedOver } from './deviceLists'
import { type ActiveDevice, deactivateDeviceForPushNotification, logoutSession } from './devices.server'

interface Options {
  data: ActiveDevice[]
  source: 'sessions' | 'pushNotification'
}

/** The devices on which the user is signed in, or which get their notifications. */
export default class ActiveSessions extends View<Options> {
  /**
   * Replaced by a new array at each change rather than pushed to, since a state field triggers a
   * render on assignment.
   */
  @state() private ended: Id[] = []

  /**
   * The id is added after the server call has resolved. If the call throws, the row stays and can
   * be tried again.
   */
  private async end(id: Id) {
    if (this.options.source === 'pushNotification') await deactivateDeviceForPushNotification(id)
    else await logoutSession(id)
    this.ended = [...this.ended, id]
  }

  override render() {
    const isPush = this.options.source === 'pushNotification'
    // The current device comes first: for a current `other` and a plain `one` the result is 1 - 0
    // = 1, which puts `other` ahead. The rest keep the server's order, as the sort is stable.
    // toSorted and filter both copy, so the caller's array stays as it was.
    const devices = this.options.data
      .filter(({ id }) => !this.ended.includes(id))
      .toSorted((one, other) => Number(other.isCurrent) - Number(one.isCurrent))
    const list = devices.length
      ? html`<div class="list-group">${devices.map(device => this.row(device, isPush ? t('Turn off') : t('Log out')))}</div>`
      : emptyState({
          icon: html`<i class="bi bi-phone"></i>`,
          title: isPush ? t('No device gets notifications') : t('You are not signed in anywhere else'),
        })
    return sheet(this, {
      title: isPush ? t('Devices with notifications') : t('Active sessions'),
      body: html`${list} ${isPush ? nothing : this.whatIsLeft()}`,
      foot: isPush
        ? undefined
        : html`<button class="btn btn-light w-100" @click=${() => showSecondPopup('changePasswordPopupView')}>
            ${t('Change password')}
          </button>`,
    })
  }

  /** The server tells of no session on which phone it is, so nothing of this can end with it. */
  private whatIsLeft() {
    // The sheet closes first, so that it doesn't stay open over the page that follows.
    const openPins = () => {
      this.close()
      navigate('deviceBindMPinModule')
    }
    return html`
      <p class="mt-3">
        ${t('Is the device lost? An M-PIN may still sign in there, and your notifications may still come. Turn both off, too:')}
      </p>
      <div class="d-flex flex-wrap gap-2">
        <button class="btn btn-light flex-fill" @click=${showNotifiedOver}>
          ${t('Devices with notifications')}
        </button>
        <button class="btn btn-light flex-fill" @click=${openPins}>${t('Devices with M-PIN')}</button>
      </div>`
  }

  /**
   * The device in use gets a badge instead of a button among the sessions, so the user can't log
   * out here by mistake. In the list for notifications it has its button like the others.
   */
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
