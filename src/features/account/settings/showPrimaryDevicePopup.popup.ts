/*
 * Offers the user's devices as radio buttons and makes the chosen one the primary device. Loading
 * the list also sets the choice, the radio buttons change it, and submitting the sheet sends it
 * through save().
 */
import { toastrMessage } from '#frame/toast'
import { html, state, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { sheet } from '#ui/sheet'
import { Fetched } from '#ui/states'
import { deviceName } from './deviceCard'
import { getUserDevices, setPrimaryDevice } from './devices.server'

/** Lets the user say which of their devices is the main one. */
export default class PrimaryDevice extends View {
  /**
   * Empty as long as nothing is chosen, which keeps the Save button disabled.
   */
  @state() private chosen = ''

  private devices = new Fetched(this, async () => {
    // A device still waiting for approval can't be chosen.
    const own = (await getUserDevices()).filter(({ isPending }) => !isPending)
    // Starts from the present primary device, or from no choice if there is none.
    this.chosen = own.find(({ isPrimary }) => isPrimary)?.deviceId ?? ''
    return own
  })

  private async save() {
    // A refusal throws here, so the popup stays open with the choice and no success is announced.
    await setPrimaryDevice(this.chosen)
    this.close()
    toastrMessage({ type: 'success', message: t('Your primary device has been changed.') })
  }

  override render() {
    return sheet(this, {
      title: t('Primary device'),
      // The Save button has no click handler of its own; it gets here by submitting the form.
      onSubmit: () => this.save(),
      body: this.devices.show(
        devices => html`
          <div class="list-group" role="radiogroup" aria-label=${t('Primary device')}>
            ${devices.map(
              ({ deviceId, manufacturer, model, platform }) => html`
                <label class="list-group-item item px-0">
                  <input
                    class="form-check-input"
                    type="radio"
                    name="primary"
                    .checked=${deviceId === this.chosen}
                    @change=${() => {
                      this.chosen = deviceId
                    }}
                  />
                  <span><b>${deviceName(manufacturer, model)}</b><small>${platform}</small></span>
                </label>`,
            )}
          </div>`,
        {
          empty: {
            icon: icon('phone'),
            title: t('You have no device yet'),
            text: t('Request one under “Device Mapping”.'),
          },
        },
      ),
      foot: html`<button class="btn btn-primary w-100" ?disabled=${!this.chosen}>${t('Save')}</button>`,
    })
  }
}
