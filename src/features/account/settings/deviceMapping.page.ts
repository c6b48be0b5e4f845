/*
 * Shows the device in hand with its owner, and below it the devices that belong to the user. The
 * two parts load independently, so one can be drawn while the other is still on its way. If the
 * device in hand has an identifier and no owner, the user can request it; afterwards both parts
 * load again, because the request may change either.
 */
import { sessionVars } from '#base/vars'
import { type DeviceInformation, getDeviceInformation } from '#device/information'
import { getIpCurrentIpAddress } from '#device/ipAddress'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { badge } from '#ui/badge'
import { facts } from '#ui/facts'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { deviceCard, deviceDay, deviceDetail, deviceGrid, deviceName } from './deviceCard'
import { getDeviceOwner, getUserDevices, type MappedDevice, requestForNewDevice } from './devices.server'

/**
 * '' and 'none' become 'NA', 'itsABrowser' becomes the word for a browser, and other values stay
 * as they are.
 */
const shown = (value: string) =>
  !value || value === 'none' ? 'NA' : value === 'itsABrowser' ? t('Browser') : value

/** The phone in hand, whose it is, and the devices that belong to the user. */
export default class DeviceMapping extends View {
  /**
   * The device's details have to come first, because the owner is looked up by its identifier.
   * Both are returned together, so the card never shows a device before its owner is known.
   */
  private phone = new Fetched(this, async () => {
    const device = await getDeviceInformation()
    // An empty identifier is sent as 'none', so the search is not left blank.
    return { device, owner: await getDeviceOwner(device.deviceuuid || 'none') }
  })

  private devices = new Fetched(this, getUserDevices)

  override init() {
    // Started early and not awaited; a request for a device sends the address known by then, or an
    // empty one.
    getIpCurrentIpAddress()
  }

  private async requestForNewDevice({ deviceuuid, platform, model, manufacturer }: DeviceInformation) {
    // If this rejects, no message appears and nothing is loaded again.
    const { isPending } = await requestForNewDevice({
      deviceId: deviceuuid,
      platform,
      model,
      manufacturer,
    })
    // Where the server doesn't say, the page below does.
    let message = t('Your request has been sent.')
    // Compared with false on purpose: isPending may be missing from the answer, and a missing
    // value must not be read as approval. So false says the device is the user's, true says an
    // administrator decides, and undefined leaves the neutral message.
    if (isPending === false) message = t('This device belongs to you now.')
    if (isPending) message = t('Your request has been sent. An administrator decides on it.')
    toastrMessage({ type: 'success', message })
    // The owner decides whether the button above is still offered, and the list gains the new
    // device, so both are needed.
    await Promise.all([this.phone.load(), this.devices.load()])
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.phone.show(({ device, owner }) => this.thisPhone(device, owner))}
        <div class="head"><h2>${t('My devices')}</h2></div>
        ${this.devices.show(devices => this.own(devices), {
          empty: {
            icon: icon('phone'),
            title: t('You have no device yet'),
            text: t('Request the device that you use at work.'),
          },
        })}
      </main>`
  }

  /**
   * Ends in one of three ways: a known owner is named with the day; without one the button
   * appears; and neither is shown if the identifier is empty or 'none', or in a proxy login. The
   * button is disabled while this part loads, which holds off a second request during the reload.
   */
  private thisPhone(device: DeviceInformation, owner?: MappedDevice) {
    const { deviceuuid, platform, model, manufacturer } = device
    return html`
      <section class="card p-3">
        <h2 class="mb-3">${t('This device')}</h2>
        ${facts({
          'Device ID': shown(deviceuuid),
          Platform: shown(platform),
          Model: shown(model),
          Manufacturer: shown(manufacturer),
        })}
        ${
          owner
            ? html`<p class="box mt-3">
                <i class="bi bi-person-check"></i>
                <span
                  ><b>${t('Already map to {name}({code})', { name: owner.employeeName, code: owner.employeeCode })}</b
                  ><small>${deviceDay(owner.createdDate)}</small></span
                >
              </p>`
            : deviceuuid && deviceuuid !== 'none' && !sessionVars.isProxyLogin
              ? html`<button class="btn btn-primary mt-3" ?disabled=${this.phone.isLoading} @click=${() => this.requestForNewDevice(device)}>
                  ${t('Request this device')}
                </button>`
              : nothing
        }
      </section>`
  }

  private own = (devices: MappedDevice[]) => html`
    ${deviceGrid(devices.map(device => this.card(device)))}
    <p class="mt-3">${t('HR can release a device that you no longer use.')}</p>`

  /**
   * Waiting goes before primary: a device with both marks shows only 'Waiting', and one with
   * neither has no badge.
   */
  private card({ manufacturer, model, platform, createdDate, isPrimary, isPending }: MappedDevice) {
    return deviceCard({
      title: deviceName(manufacturer, model),
      detail: deviceDetail(platform, createdDate),
      badge: isPending ? badge('warning', 'Waiting') : isPrimary ? badge('success', 'Primary') : undefined,
    })
  }
}
