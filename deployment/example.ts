import { deploy } from './deployment.ts'

// What a company decides for its own app: copy this file to deployment/NAME.ts, which git ignores.
// Signed requests, encrypted passwords, the session check and the end of idle logins are on by themselves.
export default deploy({
  // ── The app ──
  // Its id in both stores, by which the version service knows it. Links that sign in begin with it:
  // com.example.hr://login?data=TOKEN||COMPANY
  appID: 'com.example.hr',
  // Its name on the phone.
  appName: 'Example HR',

  // ── The servers ──
  // Nobody gets in without the first two. What one of the others serves can't be opened without it, so leave out what
  // the company doesn't have, and don't offer it in the company's configuration. Each address ends with "/".
  serverSets: {
    live: {
      // The micro-services.
      _mService: 'https://services.example.com/mservices/',
      // The core web service. It wants what goes to its versioned paths signed, so the address holds the version.
      _server_new: 'https://core.example.com/mobilev21/',
      // Documents, pictures and what employees attach.
      _attachment_download: 'https://services.example.com/files/',
      _image_path: 'https://services.example.com/images/',
      _file_upload_path: 'https://services.example.com/upload/',
      // Investment declarations and their proofs.
      _investment_base: 'https://services.example.com/investment/',
      _inv_upload_image: 'https://services.example.com/upload/',
      // Performance management.
      _pms_base: 'https://services.example.com/pms/',
      // Travel requests.
      _travel: 'https://services.example.com/travel/',
      // Learning.
      _lms: 'https://services.example.com/lms/',
      // The web portal: the roster's shifts and the creation of employees.
      _baseurl: 'https://services.example.com/portal/',
      // The newer web application, which opens over the app.
      _nextBaseurl: 'https://services.example.com/next/',
    },
  },
  services: {
    // Other hosts to which the servers' links lead, such as a store of documents. Without theirs no document opens.
    requests: [],
  },

  // ── The keys that the app shares with the servers ──
  // They lie in the app's code, where everybody who has the app can read them.
  keys: {
    // Six characters. Without them no password can be sent.
    iv: '',
    // Signs requests; Base64. Without it the core web service refuses payslips and approvals.
    HashKey: '',
    // Encrypts identity numbers; 16 characters. Without it the profile can't show or change them.
    aesKey: '',
    // Six characters. Without them performance management refuses everybody.
    pmsApiKey: '',
    // Lets the chat notify colleagues who are away; Base64. Whoever takes it out of the app can notify anybody.
    pushRestApiKey: '',
  },

  // ── Push notifications ──
  // The app's id at the push service. Without it there are none, and the phones need no set-up for them.
  pushAppId: '',
  // Where the service takes what the chat sends. Without it a colleague who is away isn't notified.
  pushNotifications: '',

  // ── Places ──
  // The maps service's look-ups: the address of a point, the way between two, and its length. Without them a punch
  // bears only the addresses that the suite knows, and trips have no way by road.
  geocoding: '',
  directions: '',
  distances: '',
  // Android apps that make positions up, as { pk: 'com.example.fake', name: 'Fake GPS' }. With `mockLocationNotAllowed`
  // nobody punches beside them.
  fakeLocationApps: [],

  // ── Chat ──
  // Its server, for `enableChat`. It hands everybody what was written to them while they were away.
  CHAT_SERVER: 'https://services.example.com/chat',

  // ── What the company uses ──
  // Every other setting is declared beside the code that it steers: git grep -A 20 "interface Settings"
  settings: {
    // What amounts are in: the sign before them, and their decimals. Without it they are in rupees.
    currency: { sign: '₹', decimals: 2 },
    // The app's version: for people, and as the version service counts. Raise both with each release.
    application_version: '1.0.0',
    applicationVersion: '1',
    // Colleagues write to each other. Without it the chat isn't offered.
    enableChat: true,
    // The login asks Google's captcha, with its site key in Base64. Without it the app draws a captcha of its own.
    reCaptchaEnable: false,
    gReCaptcha: '',
    // Refuses positions that an app on the phone made up. Without it they count.
    mockLocationNotAllowed: true,
    // The pictures of maps, with {z}, {x} and {y} in the address. Without them maps are plain.
    mapTiles: '',
    // The maps service's key in Base64, for `distances`. Its look-ups take the one of the company's configuration.
    geoKey: '',
    // PDFs open in the app. Without it they open in the phone's own viewer.
    isInAppPdfEnabled: true,
    // Employees show their contact card as a QR code.
    qrBasedContactShareEnable: true,
    // Employees choose the app's colours.
    theme_config_enable: true,
    // Who reads mails about the app, and the page of the chat bot. Without them neither is offered.
    feedbackEmail: '',
    chatBotURL: '',
    // The parts of the app that feedback can be about.
    mobileAppModules: [{ Name: 'Attendance' }, { Name: 'Leave' }, { Name: 'Payroll' }, { Name: 'Claims' }],
  },
  // Settings of single companies, where several share the app, by code in capitals: { ACME: { enableChat: false } }.
  companies: {},
})
