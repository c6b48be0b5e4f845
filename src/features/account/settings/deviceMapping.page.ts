import { getIpCurrentIpAddress } from '#device/ipAddress'
import { type DeviceInformation, getDeviceInformation } from '#device/information'
import { getDateTime } from '#frame/dates'
import { toastrMessage } from '#frame/toast'
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { deviceCard, deviceGrid, deviceName } from './deviceCard'
import { getUserDevices, type MappedDevice, requestForNewDevice } from './devices.server'

declare global {
  interface Pages {
    deviceMapping: DeviceMapping
  }
}

const shown = (value: string) =>
  !value || value === 'none' ? 'NA' : value === 'itsABrowser' ? t('Browser') : value

/** The phone in hand, whose it is, and the devices that belong to the user. */
export default class DeviceMapping extends View {
  private phone = new Fetched(this, async () => {
    const device = await getDeviceInformation()
    const { data } = await getUserDevices(device.deviceuuid || 'none')
    return { device, owner: data?.[0]?.employeeCode ? data[0] : undefined }
  })

  private devices = new Fetched(this, async () => (await getUserDevices()).data ?? [])

  override init() {
    getIpCurrentIpAddress()
  }

  private async requestForNewDevice({ deviceuuid, platform, model, manufacturer }: DeviceInformation) {
    const { data } = await requestForNewDevice({
      deviceId: deviceuuid,
      platform,
      model,
      manufacturer,
    })
    toastrMessage({
      type: 'success',
      message: data.isPending
        ? t('Your request has been sent. An administrator decides on it.')
        : t('This device belongs to you now.'),
    })
    await Promise.all([this.phone.load(), this.devices.load()])
  }

  override render() {
    return html`
      <main class="app-main app-wide">
        ${this.phone.show(({ device, owner }) => this.thisPhone(device, owner))}
        <div class="head"><h2>${t('My devices')}</h2></div>
        ${this.devices.show(devices => deviceGrid(devices.map(device => this.card(device))), {
          empty: {
            icon: icon('phone'),
            title: t('No device belongs to you yet'),
            text: t('Ask for the one that you use at work.'),
          },
        })}
      </main>`
  }

  private thisPhone(device: DeviceInformation, owner?: MappedDevice) {
    const { deviceuuid, platform, model, manufacturer } = device
    const facts = [
      [t('Device ID'), deviceuuid],
      [t('Platform'), platform],
      [t('Model'), model],
      [t('Manufacturer'), manufacturer],
    ]
    return html`
      <section class="card p-3">
        <h2 class="mb-3">${t('This device')}</h2>
        <dl class="facts">
          ${facts.map(([label, value]) => html`<div class="text-break"><dt>${label}</dt><dd>${shown(value)}</dd></div>`)}
        </dl>
        ${
          owner
            ? html`<p class="box mt-3">
                <i class="bi bi-person-check"></i>
                <span
                  ><b>Already map to ${owner.employeeName}(${owner.employeeCode})</b
                  ><small>${getDateTime(owner.createdDate, { date: true, month: true }).date}</small></span
                >
              </p>`
            : deviceuuid && deviceuuid !== 'none'
              ? html`<button class="btn btn-primary mt-3" @click=${() => this.requestForNewDevice(device)}>
                  ${t('Ask for this device')}
                </button>`
              : nothing
        }
      </section>`
  }

  private card({ manufacturer, model, platform, createdDate, isPrimary, isPending }: MappedDevice) {
    return deviceCard({
      title: deviceName(manufacturer, model),
      detail: `${platform}, ${getDateTime(createdDate, { date: true, month: true }).date}`,
      badge: isPending
        ? html`<span class="badge bg-warning-subtle text-warning-emphasis">${t('Waiting')}</span>`
        : isPrimary
          ? html`<span class="badge bg-success-subtle text-success-emphasis">${t('Primary')}</span>`
          : undefined,
    })
  }
}
