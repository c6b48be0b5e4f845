/*
 * Shows one switch for each kind of notice and saves a change as soon as it is made. The list
 * comes through Fetched, which draws it or the empty state, and each switch hands its own setting
 * to change().
 */
import { track, whoAndWhen } from '#device/analytics'
import { html, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { Fetched } from '#ui/states'
import { switchRow } from '#ui/switchRow'
import {
  getNotificationSettings,
  type NotificationSetting,
  updateNotificationSetting,
} from './settings.server'

/** What the user wants to be told of. */
export default class NotificationSettings extends View {
  private notices = new Fetched(this, async () => {
    const notices = await getNotificationSettings()
    // Reached after a successful answer; a failed one throws before it.
    track(
      'notificationSettings',
      'NotificationSettingsSuccess',
      `Notification settings opened by ${whoAndWhen()}`,
    )
    return notices
  })

  private async change(setting: NotificationSetting, isActive: boolean) {
    // The server comes first: if it refuses, the await throws and the setting keeps its old value.
    await updateNotificationSetting({ id: setting.id, isActive })
    setting.isActive = isActive
    // The setting is changed in place, which the view doesn't notice by itself.
    this.requestUpdate()
  }

  override render() {
    return html`
      <main class="app-main">
        ${this.notices.show(
          settings => html`
            <div class="list-group">
              ${settings.map(setting =>
                switchRow({
                  label: t(setting.name),
                  detail: t(setting.description),
                  isOn: setting.isActive,
                  onChange: isOn => this.change(setting, isOn),
                }),
              )}
            </div>`,
          { empty: { icon: icon('bell'), title: t('No item found') } },
        )}
      </main>`
  }
}
