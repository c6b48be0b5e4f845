/*
 * Lists the phones on which the user signs in with an M-PIN and releases one or all of them.
 * Loading first finds out whether this phone is bound to the user and then fetches the list, so
 * that its card can be marked. Releasing asks for confirmation, tells the server, forgets the
 * local binding if this phone was among them, and loads the list again.
 */
import { getCompanyCode, isOwnCode } from '#base/identity'
import { getDeviceInformation } from '#device/information'
import { getIpCurrentIpAddress } from '#device/ipAddress'
import { type BoundDevice, getBindDevices } from '#features/account/login/quickLogin/quickLogin.server'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, t, View } from '#frame/view'
import { forgetBoundUser, readBoundUser } from '#session/boundUser'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { deviceCard, deviceDetail, deviceGrid, deviceName } from './deviceCard'
import { releaseBindDevices } from './devices.server'

/** The login screen of this phone asks for the user's M-PIN. */
async function isBoundHere() {
  // A failed read is treated like no bound user, so the list still loads, only without a marked
  // card.
  const bound = await readBoundUser(getCompanyCode()).catch(() => undefined)
  return isOwnCode(bound?.code)
}

/** The phones that are bound to the user's M-PIN. */
export default class BoundDevices extends View {
  /** Every browser has the same id: another one's M-PIN isn't this one's. */
  private ownId?: string
  /**
   * ownId is set before the list arrives, because card and release compare against it. It is
   * worked out anew on each load, so after this phone is released the mark goes away.
   */
  private devices = new Fetched(this, async () => {
    this.ownId = (await isBoundHere()) ? (await getDeviceInformation()).deviceuuid : undefined
    return getBindDevices(true)
  })

  override init() {
    // Not awaited: the page is drawn meanwhile, and a release sends the address known by then, or
    // an empty one.
    getIpCurrentIpAddress()
  }

  private async release(devices: BoundDevice[]) {
    // Serves both the single button and 'Release all'. With one device others is empty and the
    // title names it; with three, others has two and the title ends in (3). The default {} keeps
    // an empty list from throwing.
    const [{ DeviceManufacturerName } = {}, ...others] = devices
    const answer = await confirm({
      title: others.length
        ? `${t('Release all devices?')} (${devices.length})`
        : t('Release {name}?', { name: deviceName(DeviceManufacturerName) }),
      message: t('The M-PIN will no longer work there. You can bind a device again at any time.'),
      btnText: t('Release'),
      isDanger: true,
    })
    if (!answer) return
    const ids = devices.map(({ DeviceId }) => DeviceId)
    // This has to succeed before the local binding is dropped. If it rejects, the phone keeps its
    // bound user, as the server may still hold the binding.
    await releaseBindDevices(ids)
    // Other phones can be released from here without touching this phone's M-PIN login.
    if (this.ownId && ids.includes(this.ownId)) await forgetBoundUser()
    toastrMessage({ type: 'success', message: t('Released') })
    await this.devices.load()
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.devices.show(
          devices => html`
            <p>${t('You sign in with your M-PIN on these devices. Three can be bound at a time.')}</p>
            ${deviceGrid(devices.map(device => this.card(device)))}
            ${
              devices.length > 1
                ? html`<button class="btn btn-light w-100 mt-3" @click=${() => this.release(devices)}>
                    ${t('Release all')}
                  </button>`
                : ''
            }`,
          {
            empty: {
              icon: icon('phone'),
              title: t('No device is bound'),
              text: t('Set an M-PIN on a phone to sign in there with four digits.'),
            },
          },
        )}
      </main>`
  }

  private card(device: BoundDevice) {
    const { DeviceId, DeviceManufacturerName, DeviceOS, BoundOn } = device
    // The same name serves the title and the button's label, so a screen reader can tell the
    // release buttons apart.
    const name = deviceName(DeviceManufacturerName)
    return deviceCard({
      title: DeviceId === this.ownId ? `${name} (${t('this device')})` : name,
      detail: deviceDetail(DeviceOS, BoundOn),
      actions: html`<button
        class="btn btn-icon"
        data-word=${t('Release')} aria-label="${t('Release')} ${name}"
        @click=${() => this.release([device])}
      >
        <i class="bi bi-trash"></i>
      </button>`,
    })
  }
}
