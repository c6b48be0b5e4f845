/*
 * Lets administrators search the devices of all employees, release them, add them to the
 * exceptions, and set the limits per employee. The search text and the exceptions switch are the
 * two inputs of the device list, whose loader reads both at the time of the call; they must
 * therefore be set before a load is started. Releasing and excepting send their request and then
 * load the list again. The limits form stands apart from this and is drawn only for certain roles.
 */
import { getCompanyCode } from '#base/identity'
import { getIpCurrentIpAddress } from '#device/ipAddress'
import { confirm } from '#frame/popups'
import { toastrMessage } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { companyConfiguration, readCompanyConfiguration } from '#session/company'
import { areRolesKnown, checkRole } from '#session/roles'
import { badge } from '#ui/badge'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { icon } from '#ui/icon'
import { numeric } from '#ui/numeric'
import { avatar } from '#ui/person'
import { coming, Fetched } from '#ui/states'
import { TypedSearch } from '#ui/typedSearch'
import {
  addDeviceInException,
  type DeviceDetails,
  getDeviceDetails,
  releaseDevices,
  saveDeviceConfiguration,
} from './devices.server'

/** Administrators find, release and except the devices of all employees. */
export default class DeviceDetailsPage extends View {
  /**
   * The callback may name devices, which is initialised further down, because it runs only later.
   * Typing is given a least length of three characters.
   */
  private searched: TypedSearch = new TypedSearch(this, () => this.devices.loadAnew(), { leastLength: 3 })
  @state() private onlyExceptions = false
  /**
   * Filled once, when the page is created, from the configuration held then. The checks look at
   * text, so '' is refused while '0' passes, being a non-empty string.
   */
  private limits = new Form(this, this.readLimits(), ({ maxDeviceLimit, autoApproveDevice }) => ({
    maxDeviceLimit: !maxDeviceLimit && 'Please enter a number.',
    autoApproveDevice: !autoApproveDevice && 'Please enter a number.',
  }))

  private devices = new Fetched(this, () => getDeviceDetails(this.searched.text, this.onlyExceptions))

  override init() {
    getIpCurrentIpAddress()
  }

  /**
   * The form works with text. An undefined limit becomes an empty field, where String alone would
   * have shown the word 'undefined'.
   */
  private readLimits() {
    const { maxDeviceLimit = '', autoApproveDevice = '' } = companyConfiguration()
    return { maxDeviceLimit: String(maxDeviceLimit), autoApproveDevice: String(autoApproveDevice) }
  }

  /** From the header's search box. */
  search(text: string) {
    // The text is also assigned directly, so that the load two lines on is sure to read the new
    // one.
    this.searched.set(text)
    this.searched.text = text
    return this.devices.loadAnew()
  }

  cancelSearch() {
    // An empty text is sent as the search, and 'Release all' comes back, since it is hidden while
    // a search text is set.
    return this.search('')
  }

  private showExceptionalDevices() {
    // Flipped before the load, whose loader reads it.
    this.onlyExceptions = !this.onlyExceptions
    this.devices.loadAnew()
  }

  /**
   * Takes one device from a row or the whole loaded list from 'Release all'. That list is what the
   * server gave for a first page of 100, so the number in the title counts the loaded devices, not
   * necessarily all that exist.
   */
  private async release(devices: DeviceDetails[]) {
    const answer = await confirm({
      title:
        devices.length === 1
          ? `${t('Release the device of')} ${devices[0]!.EmployeeName}?`
          : `${t('Release all devices?')} (${devices.length})`,
      // Some have several.
      message: [devices.length === 1 && devices[0]!.Type, t('Their owners have to request them again.')]
        .filter(Boolean)
        .join('\n'),
      btnText: t('Release'),
      isDanger: true,
    })
    if (!answer) return
    // Each device goes with its employee's code, and nothing else of the row is sent. If this
    // rejects, neither the message nor the reload follows.
    await releaseDevices(devices.map(({ DeviceID, EmployeeCode }) => ({ DeviceID, EmployeeCode })))
    toastrMessage({ type: 'success', message: t('Released') })
    await this.devices.load()
  }

  private async except({ DeviceID, EmployeeCode }: DeviceDetails) {
    await addDeviceInException({ DeviceID, EmployeeCode })
    // The reloaded row has isException set once the server has taken it, and then shows the badge
    // in place of the button.
    await this.devices.load()
  }

  /**
   * An arrow function, because it is handed to submitting without its object and still needs this.
   */
  private saveConfiguration = async () => {
    // The fields hold text, the server gets numbers: '3' is sent as 3.
    await this.limits.send(({ maxDeviceLimit, autoApproveDevice }) =>
      saveDeviceConfiguration({
        maxDeviceLimit: Number(maxDeviceLimit),
        autoApproveDevice: Number(autoApproveDevice),
      }),
    )
    // Reads the company's configuration again after the save, as the form is filled from it when
    // the page is next opened. The limits are already stored, so a failure here doesn't hide the
    // success message.
    await readCompanyConfiguration(getCompanyCode()).catch(() => {})
    toastrMessage({ type: 'success', message: t('Updated successfully') })
  }

  override render() {
    return html`
      <main class="app-main">
        ${areRolesKnown() ? this.configuration() : coming}
        ${this.searched.show(t('Name, code or device ID'))}
        <div class="py-2">
          <button class="chip ${this.onlyExceptions ? 'active' : ''}" aria-pressed=${this.onlyExceptions} @click=${this.showExceptionalDevices}>
            ${t('Exceptions only')}
          </button>
        </div>
        ${this.devices.show(
          devices => html`
            <div class="list-group">${devices.map(device => this.row(device))}</div>
            ${
              this.searched.text
                ? nothing
                : html`<button class="btn btn-light w-100 mt-3" @click=${() => this.release(devices)}>
                    ${t('Release all')}
                  </button>`
            }`,
          {
            empty: {
              icon: icon('phone'),
              title: t('No devices found'),
              text: this.searched.text ? t('Try another name, code or device ID.') : undefined,
            },
          },
        )}
      </main>`
  }

  private configuration() {
    // Called only once the roles are known; until then render shows a placeholder, so the form
    // doesn't vanish or pop up on a guess. Without one of these roles the rest of the page is
    // still drawn.
    if (!checkRole(['setup role', 'admin', 'deviceadmin'])) return nothing
    // Both fields differ only in name and label, and the name ties each to its value and its check
    // in limits.
    const limit = (name: 'maxDeviceLimit' | 'autoApproveDevice', label: string) =>
      field({
        label,
        inputMode: 'numeric',
        typing: numeric({ whole: 3, decimals: 0 }),
        ...this.limits.bind(name),
      })
    return html`
      <form class="card p-3 mb-3 form" novalidate @submit=${submitting(this.saveConfiguration)}>
        <h2>${t('Devices of an employee')}</h2>
        <div class="row">
          <div class="col-6">${limit('maxDeviceLimit', t('At most'))}</div>
          <div class="col-6">${limit('autoApproveDevice', t('Auto-approved'))}</div>
        </div>
        <button class="btn btn-primary">${t('Save')}</button>
      </form>`
  }

  private row(device: DeviceDetails) {
    // Name and type go into the labels of both buttons, since one employee can have several
    // devices.
    const { EmployeeName, EmployeeCode, EmployeePhoto, Type, isException } = device
    return html`
      <div class="list-group-item">
        ${avatar(EmployeeName, EmployeePhoto)}
        <span><b>${EmployeeName}</b><small>${EmployeeCode} · ${Type}</small></span>
        ${
          isException
            ? badge('info', 'Exception')
            : html`<button
                class="btn btn-icon"
                aria-label="${t('Add to exceptions')}: ${EmployeeName}, ${Type}"
                @click=${() => this.except(device)}
              >
                <i class="bi bi-shield-plus"></i>
              </button>`
        }
        <button
          class="btn btn-icon"
          aria-label="${t('Release')}: ${EmployeeName}, ${Type}"
          @click=${() => this.release([device])}
        >
          <i class="bi bi-trash"></i>
        </button>
      </div>`
  }
}
