/*
 * Lets an administrator change the switches, the location rule and the sign-in addresses that hold
 * for a whole company. What is drawn comes from record, which starts as the configuration the
 * session already holds and is read again from the server when the page opens. Each change goes
 * through updateAllFlags: it is sent first, then merged into record, and then the configuration is
 * read once more. The two address forms keep their own text, which a fresh reading replaces only
 * where nothing unsent is in them.
 */
import { getCompanyCode } from '#base/identity'
import { toastAlert } from '#frame/toast'
import { html, nothing, state, t, View } from '#frame/view'
import { ajaxErrorCall, isAborted } from '#server/errors'
import { type CompanyConfiguration, companyConfiguration, readCompanyConfiguration } from '#session/company'
import { select } from '#ui/choices'
import { field } from '#ui/field'
import { Form, submitting } from '#ui/form'
import { switchRow } from '#ui/switchRow'
import { updateAppConfiguration } from './settings.server'

/**
 * The names of those configuration fields whose type is boolean once null and undefined are taken
 * away, so a row can't name a field that holds text or a number. Without -? the optional fields
 * would bring undefined into the union.
 */
type Flag = {
  [Name in keyof CompanyConfiguration]-?: NonNullable<CompanyConfiguration[Name]> extends boolean
    ? Name
    : never
}[keyof CompanyConfiguration]

type Link = 'adAzureSSOURI' | 'samlssouri'

const punching: [Flag, string][] = [
  ['isPunchIn', 'Punch on the home page'],
  ['selfieWithPunchIn', 'Selfie with each punch'],
  ['facePunchinOutAllowed', 'Punch by face'],
]

const others: [Flag, string][] = [
  ['themeConfiguration', "The company's own theme"],
  ['enableRNRNomination', 'Award nominations'],
  ['advantageClubEnabled', 'Reward wallet'],
  ['enableCowin', 'Vaccination certificate'],
]

/**
 * The position is the value that is stored: forceGeoLocation 2 means 'Requested, but people may
 * refuse'. Inserting or reordering entries would change the meaning of what companies have already
 * saved.
 */
const locationRules = [
  'Not taken',
  'Needed to sign in and to punch',
  'Requested, but people may refuse',
  'Needed to punch',
]

/** The company's switches, for those who set the app up. */
export default class Configuration extends View {
  @state() private record = companyConfiguration()
  private reading?: Promise<void>
  /**
   * Must stay below record, because linkForm reads this.record while the fields are being
   * initialised.
   */
  private links = { adAzureSSOURI: this.linkForm('adAzureSSOURI'), samlssouri: this.linkForm('samlssouri') }

  private linkForm(name: Link) {
    return new Form(this, { [name]: this.record[name] ?? '' }, () => ({}))
  }

  override async init(): Promise<void> {
    try {
      await this.getConfigData()
    } catch (error) {
      // An aborted request ends quietly; for other errors ajaxErrorCall decides whether the whole
      // reading starts over.
      if (isAborted(error)) return
      if (await ajaxErrorCall(error, true)) return this.init()
    }
  }

  private getConfigData() {
    // Callers that come while a reading is under way share its promise. It is cleared on success
    // and on failure, so the next call starts a new one.
    this.reading ??= this.readConfigData().finally(() => {
      this.reading = undefined
    })
    return this.reading
  }

  private async readConfigData() {
    let read: CompanyConfiguration | undefined
    let before: CompanyConfiguration
    // Identity tells whether something was saved meanwhile, since updateAllFlags puts a new object
    // into record. Say a reading starts with object A and a switch is saved, making it B: the
    // answer is dropped because B is not A, and a second reading starts from B.
    do {
      before = this.record
      read = await readCompanyConfiguration(getCompanyCode())
      // An answer knows nothing of what was changed meanwhile.
    } while (this.record !== before)
    // An empty answer keeps what was there.
    this.record = read ?? before
    // An address that is being typed outlives the change of a switch.
    for (const [name, form] of Object.entries(this.links))
      if (!form.isUnsent) form.reset({ [name]: this.record[name as Link] ?? '' })
  }

  private async updateAllFlags(
    change: Partial<CompanyConfiguration>,
    send = () => updateAppConfiguration(change),
  ) {
    const message = await send()
    // A rejected send never gets here, so record holds only changes that went through. It has to
    // be a new object, not an altered one, or a running reading would not notice the change.
    this.record = { ...this.record, ...change }
    toastAlert(t(message || 'Updated successfully'))
    // The change is already saved and shown, so a failed reading afterwards is not reported as a
    // failure.
    await this.getConfigData().catch(() => {})
  }

  private flag([name, label]: [Flag, string]) {
    return switchRow({
      label: t(label),
      isOn: !!this.record[name],
      onChange: isOn => this.updateAllFlags({ [name]: isOn }),
    })
  }

  private link(flag: Flag, name: Link, label: string) {
    if (!this.record[flag]) return nothing
    const form = this.links[name]
    // The trimmed address is worked out once, so what is sent and what is merged into record are
    // the same. Sending goes through the form instead of the default send.
    const update = () => {
      const change = { [name]: form.values[name]!.trim() }
      return this.updateAllFlags(change, () => form.send(() => updateAppConfiguration(change)))
    }
    return html`
      <form class="list-group-item" novalidate @submit=${submitting(update)}>
        <span>${field({ label: t(label), ...form.bind(name) })}</span>
        <button class="btn btn-light">${t('Update')}</button>
      </form>`
  }

  override render() {
    return html`
      <main class="app-main">
        <p><small>${t('What you change here holds for the whole company.')}</small></p>
        ${select({
          id: 'forceGeoLocation',
          label: t('Location'),
          value: this.record.forceGeoLocation ?? 0,
          choices: locationRules.map((label, value) => ({ value, label: t(label) })),
          // Where the change fails, the list goes back.
          onChange: value =>
            this.updateAllFlags({ forceGeoLocation: Number(value) }).finally(() => this.requestUpdate()),
        })}
        <div class="head"><h2>${t('Punching')}</h2></div>
        <div class="list-group">${punching.map(row => this.flag(row))}</div>
        <div class="head"><h2>${t('Signing in')}</h2></div>
        <div class="list-group">
          ${this.flag(['isFingerPrintConfiguration', 'Fingerprint or face'])}
          ${this.flag(['isAdAzureSSOEnabled', 'Company sign-in (Azure AD)'])}
          ${this.link('isAdAzureSSOEnabled', 'adAzureSSOURI', 'Azure AD address')}
          ${this.flag(['isSAMLSSOEnabled', 'Company sign-in (SAML)'])}
          ${this.link('isSAMLSSOEnabled', 'samlssouri', 'SAML address')}
        </div>
        <div class="head"><h2>${t('Features')}</h2></div>
        <div class="list-group">${others.map(row => this.flag(row))}</div>
      </main>`
  }
}
