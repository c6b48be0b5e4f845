/*
 * Describes the demo company, whose servers and pages all lie under `/suite/`, where the `suite`
 * plugin answers them in development and preview. As these addresses have no host, they add no
 * origins to the content-security policy, and the rules for phones would refuse them. The faked
 * captcha likewise keeps the real captcha's sources out of the policy. `kelvoLiveServer` must be
 * the name of an entry in `serverSets`, so the two have to be renamed together. Under `companies`
 * stand only the settings that a single company has for itself.
 */
import type { Deployment } from './deployment.ts'

/** The demo company, served from the page's own address by `suite/`. */
const demo: Deployment = {
  settings: {
    production_server: 'demo',
    kelvoLiveServer: 'demo',
    production_mode: true,
    development_mode: true,
    reCaptchaEnable: true,
    reCaptchaFake: 'demo',
    chatBotURL: '/suite/portal/chatBot',
    sshMapOn: true,
    passwordEncryptionOn: true,
    checkSessionActivated: true,
    sessionTimeoutAllowed: true,
    sessionOutTime: 30 * 60_000,
    isQuickPinInBrowser: true,
    mockLocationNotAllowed: true,
    application_version: '1.0.0',
    theme_config_enable: true,
    feedbackEmail: 'app@kelvohr.example',
    mobileAppModules: ['Attendance', 'Leave', 'Payroll', 'Claims', 'Travel', 'Approvals', 'Help Desk'].map(
      Name => ({ Name }),
    ),
    kelvoIDLaunchPopupText: 'Your identity card opens next. Show its QR code at the gate.',
    kelvoIDInformationURL: '/suite/portal/identityCard',
    vaccinationPortalURL: '/suite/portal/vaccination',
    mapTiles: '/suite/images/tiles/{z}/{x}/{y}',
  },
  companies: {
    NEXT: {
      isSelvaneCustomer: true,
      hasLearningPortal: true,
      radioURL: '/suite/portal/radio',
      reportSiteURL: '/suite/portal/reports',
    },
    AMBRA: { isAmbraApp: true },
  },
  serverSets: {
    demo: {
      _mService: '/suite/mservices/',
      _server_new: '/suite/core/mobilev21/',
      _pms_base: '/suite/pms/',
      _baseurl: '/suite/portal/',
      _nextBaseurl: '/suite/next/',
      _oas: '/suite/oas/',
      _travel: '/suite/travel/',
      _investment_base: '/suite/investment/',
      _attachment_download: '/suite/files/',
      _file_upload_path: '/suite/upload/',
      _image_path: '/suite/images/',
      _inv_upload_image: '/suite/upload/',
      _lms: '/suite/lms/',
    },
  },
  paths: {
    login: 'Auth/Login',
    updateEmployeeProfilePhoto: 'EmployeeProfile/updateEmployeeProfilePhoto',
  },
  keys: {
    iv: 'demo$1',
    HashKey: 'ZGVtby1zaWduaW5nLWtleQ==',
    aesKey: 'demo-id-number-1',
    pmsApiKey: 'demo01',
  },
  services: { scripts: [], images: [], requests: [], frames: [] },
  appID: 'com.kelvohr.app',
  versionServer: '/suite/mservices/',
  addressSaving: '/suite/mservices/kelvogeocoder/savev2',
  geocoding: '/suite/portal/geocoding',
  fakeLocationApps: [{ pk: 'com.example.fakegps', name: 'Fake GPS' }],
  ipInformation: '/suite/portal/ipInformation',
  allowedWithCredentialsURLs: [],
  languages: [{ language: 'hindi', class: 'lang-hindi', name: 'हिन्दी', appLanguageId: '2' }],
}

/**
 * A command that names no deployment gets this one, since `deploymentFile` falls back to `demo`.
 * The name is that of the file, not of the constant, so moving or renaming the file would break
 * that fallback.
 */
export default demo
