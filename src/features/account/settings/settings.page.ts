/*
 * Draws the settings page as groups of rows, leaving out what the user's role, the company's
 * settings or a proxy login don't allow. The first drawing doesn't wait for everything: init asks
 * for the roles and for fingerprint support side by side, and each answer brings a new drawing.
 * group() puts a title over its rows, and row() turns each into a link or a button. Much of what
 * render reads lies outside the view's own state, so the methods here that change it ask for an
 * update themselves.
 */
import { settings } from '#base/settings'
import { language } from '#base/translate'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { forgetBiometricToken } from '#device/biometric'
import { showMPinBindPopup } from '#features/account/login/quickLogin/bindDevice'
import {
  checkFingerPrintBiometricSupport,
  getBioMetricType,
  hasBiometricLogin,
  registerForFingerPrintBiometricCall,
} from '#features/account/login/quickLogin/biometricLogin'
import { getAppLaunchDetails } from '#features/account/updates/updates'
import type { Address } from '#frame/pages'
import { showPopup } from '#frame/popups'
import { html, nothing, state, type TemplateResult, t, View } from '#frame/view'
import { generateMicroServiceToken } from '#server/token'
import { areRolesKnown, checkRole } from '#session/roles'
import { isDarkMode, setDarkMode } from '#session/theme'
import { icon } from '#ui/icon'
import { coming } from '#ui/states'
import { switchRow } from '#ui/switchRow'
import { showActiveSessions, showNotificationActiveDevices } from './deviceLists'
import { feedbackMail } from './feedbackMail'
import { languages } from './languages'

declare global {
  interface Settings {
    /** Lets users change the colours of the app. */
    theme_config_enable: boolean
  }
}

/** A row opens a page or does something. */
type Row = readonly [label: string, icon: TemplateResult, lead: Address | (() => unknown), detail?: string]

/**
 * The landing page is looked at first, so a pensioner stays one whatever their roles are. The
 * result also names the row: 'bankUser' gives "Device Binding", the other two give "M-PIN for this
 * device".
 */
function bindingSource() {
  if (settings.afterLoginNavigationPage === 'pensionerDashboard') return 'fromLoginPensioner'
  return checkRole(['employee']) ? 'mpin' : 'bankUser'
}

/**
 * Works out the source at the tap and not while drawing, so roles that arrived in between count.
 */
const setDeviceBinding = () => showMPinBindPopup(bindingSource(), false)

async function writeMail() {
  // A mailto address hands over to the mail app and leaves this page where it is. The row is
  // offered only where feedbackEmail is set, so the mail has a receiver.
  location.href = await feedbackMail()
}

export default class SettingsPage extends View {
  /** The phone knows the user's finger or face. */
  @state() private hasBiometry = false

  override async init() {
    // Not awaited, so a slow token doesn't hold up the fingerprint check. A failure is dropped,
    // and the page stays usable without the rows that need a role.
    this.learnRoles().catch(() => {})
    // Setting this state field draws the page again, which is when the switch can appear.
    this.hasBiometry = !!(await checkFingerPrintBiometricSupport())
  }

  /** The user's roles come with the token, which may still be on its way. */
  private async learnRoles() {
    // With a token in hand the first drawing already had what it needs.
    if (user?.mServiceJWT) return
    await generateMicroServiceToken()
    // Roles aren't state of this view; without this the sign of waiting would stay and the
    // administrator's rows would be missing.
    this.requestUpdate()
  }

  private async changeBiometricLogin(isOn: boolean) {
    if (isOn) await registerForFingerPrintBiometricCall()
    else await forgetBiometricToken()
    // The switch is drawn from hasBiometricLogin(), that is from what is really stored, and not
    // from the wish in isOn.
    this.requestUpdate()
  }

  override render() {
    // A proxy's phone isn't the other employee's, and may not become a way into their account.
    const isOwn = !sessionVars.isProxyLogin
    // For a proxy isOwn is false, so the row is missing even with both flags set. For one's own
    // login either flag is enough: false and true still offer it, false and false don't.
    const canBind = isOwn && (settings.isDeviceReady || settings.isQuickPinInBrowser)
    return html`
      <main class="app-main">
        ${areRolesKnown() ? nothing : coming}
        ${this.group(
          t('Signing in'),
          [
            ['Change password', icon('key'), 'changePassword'],
            canBind && [
              bindingSource() === 'bankUser' ? 'Device Binding' : 'M-PIN for this device',
              icon('grid-3x3-gap'),
              setDeviceBinding,
            ],
            ['Active sessions', icon('person-check'), showActiveSessions],
            ['About fingerprint and face', icon('info-circle'), () => showPopup('fingerPrintFaceIDAccess')],
          ],
          isOwn && this.hasBiometry
            ? switchRow({
                label: t(`${getBioMetricType()} login`),
                icon: icon('fingerprint'),
                isOn: hasBiometricLogin(),
                onChange: isOn => this.changeBiometricLogin(isOn),
              })
            : nothing,
        )}
        ${this.group(
          t('Display'),
          [
            settings.theme_config_enable && ['Theme', icon('palette'), 'changeTheme'],
            [
              'Language',
              icon('translate'),
              () => showPopup('chooseLanguage'),
              languages.find(({ language: code }) => code === language.value.code)?.name,
            ],
            ['Attendance page', icon('calendar2-week'), () => showPopup('viewSwipeConfig')],
            ['Module settings', icon('grid'), 'setupModule'],
          ],
          switchRow({
            label: t('Dark mode'),
            icon: icon('moon'),
            isOn: isDarkMode(),
            onChange: isOn => {
              setDarkMode(isOn)
              this.requestUpdate()
            },
          }),
        )}
        ${this.group(t('Notifications'), [
          ['Notification settings', icon('bell'), 'notificationSettings'],
          ['Devices with notifications', icon('phone-vibrate'), showNotificationActiveDevices],
        ])}
        ${this.group(t('Devices'), [
          ['Devices with M-PIN', icon('phone'), 'deviceBindMPinModule'],
          isOwn && ['Device Mapping', icon('link-45deg'), 'deviceMapping'],
          isOwn && ['Primary device', icon('star'), () => showPopup('showPrimaryDevicePopup')],
        ])}
        ${
          checkRole(['setup role', 'admin', 'deviceadmin'])
            ? this.group(t('Administration'), [
                ['App configuration', icon('sliders'), 'configuration'],
                ['Device details', icon('phone-flip'), 'deviceDetailsModule'],
                checkRole(['admin']) && [
                  'Wall settings',
                  icon('postcard-heart'),
                  () => showPopup('socialWallConfigPopup'),
                ],
              ])
            : nothing
        }
        ${this.group(t('Help'), [
          ["What's New", icon('stars'), getAppLaunchDetails],
          ['App feedback', icon('chat-square-heart'), 'appFeedback'],
          !!settings.feedbackEmail && ['Write an e-mail', icon('envelope'), writeMail],
          !!settings.chatBotURL && ['Chatbot', icon('robot'), 'Bot'],
        ])}
        <p class="text-center mt-4"><small>KelvoHR ${settings.application_version}</small></p>
      </main>`
  }

  /**
   * Rows may be false or undefined so that callers can write a condition in front of them.
   * Conditions on texts need !!, as an empty text is not among the accepted types. The title comes
   * in translated, while the labels of the rows are translated in row().
   */
  private group(
    title: string,
    rows: (Row | false | undefined)[],
    first: TemplateResult | typeof nothing = nothing,
  ) {
    // A switch handed in as first stands above the rows within the same list.
    return html`
      <div class="head"><h2>${title}</h2></div>
      <div class="list-group">${first} ${rows.map(row => (row ? this.row(row) : nothing))}</div>`
  }

  /**
   * The detail is shown as it comes, untranslated: it holds the language's own name.
   */
  private row([label, icon, lead, detail]: Row) {
    const content = html`
      <span class="icon">${icon}</span><span><b>${t(label)}</b></span>
      ${detail ? html`<small>${detail}</small>` : nothing}<i class="bi bi-chevron-right"></i>`
    // The type of lead decides: 'changePassword' becomes a link to #changePassword, while
    // showActiveSessions becomes the click handler of a button.
    if (typeof lead !== 'string')
      return html`<button class="list-group-item list-group-item-action" @click=${lead}>${content}</button>`
    return html`<a class="list-group-item list-group-item-action" href="#${lead}">${content}</a>`
  }
}
