import deployment from '#deployment'

declare global {
  /** Build, device and company settings. A flag that is absent is off, but for `protecting`. */
  interface Settings {
    production_mode: boolean
    /** The servers hold invented data, whose codes may have another form. */
    development_mode: boolean
    /** A build for testers. */
    testing_mode: boolean
    production_server: string
    kelvoLiveServer: string
    application_version: string
    /** The bank's edition. */
    isAmbraApp: boolean
    /** The second generation of the screens that have one. */
    isSelvaneCustomer: boolean
    /** The bridge to the phone is ready; plugins may be used. */
    isDeviceReady: boolean
    /** Refuses positions that an app on the phone made up. */
    mockLocationNotAllowed: boolean
    /** Signs what is posted to the core web service, which refuses it otherwise. */
    sshMapOn: boolean
    /** On a phone, sends only to servers whose certificates have the fingerprints below. */
    sslPinning: boolean
    sha1LiveApp: string
    /** The micro-services' certificate. */
    mServiceUAT: string
    /** The certificate of the servers for security tests. */
    vaptKelvoHR: string
    /** Encrypts the password of a punch from the login page, as every login does. */
    passwordEncryptionOn: boolean
    /** The servers encrypt replies with the date of the phone's time zone. */
    repliesByLocalDate: boolean
    reCaptchaEnable: boolean
    /** The captcha's site key, in Base64. */
    gReCaptcha: string
    /** Answers the captcha where its service can't be reached. */
    reCaptchaFake: string
    /** Ends a login in which nothing has been sent for `sessionOutTime`, in ms. */
    sessionTimeoutAllowed: boolean
    sessionOutTime: number
    /** Asks the server every half minute whether the login still stands. */
    checkSessionActivated: boolean
    qrBasedContactShareEnable: boolean
    /** The page that opens after login. */
    afterLoginNavigationPage: string
    /** What code is fetched ahead at start. */
    temlatingMode: 'PMS' | 'DEV' | 'PRODUCTION'
    /** Offers PIN login in a browser, where every device has the same id. */
    isQuickPinInBrowser: boolean
  }
}

/** On unless a deployment switches it off. */
const protecting: Partial<Settings> = {
  production_mode: true,
  sshMapOn: true,
  passwordEncryptionOn: true,
  checkSessionActivated: true,
  sessionTimeoutAllowed: true,
  sessionOutTime: 30 * 60_000,
}

const common: Partial<Settings> = {
  afterLoginNavigationPage: 'home',
  ...protecting,
  ...deployment.settings,
}

export const settings: Partial<Settings> = { ...common }

const ownOfCompanies = [
  ...new Set(Object.values(deployment.companies).flatMap(Object.keys)),
] as (keyof Settings)[]

/** The name of the server set that holds a company's data. */
export const serverSetOf = (company: string) => deployment.serverSetOf?.[company] ?? common.kelvoLiveServer!

/** Whether a company has the bank's edition; its code alone tells. */
export const isBank = (company: string) => deployment.companies[company]?.isAmbraApp ?? common.isAmbraApp

/** Puts a company's own settings in force, with its server set. */
export function setProductionServer(company: string) {
  const own = deployment.companies[company]
  Object.assign(settings, Object.fromEntries(ownOfCompanies.map(name => [name, own?.[name] ?? common[name]])))
  settings.production_server = serverSetOf(company)
}

/** The editions of screens in force, the most special one first; file names carry them (`home.second.page.ts`). */
export const editions = () =>
  [settings.isAmbraApp && 'ambra', settings.isSelvaneCustomer && 'second'].filter(name => !!name) as string[]
