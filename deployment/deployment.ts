/** The servers that the app calls, each under its base key; a company does without those that it leaves out. */
const noServers = {
  _mService: '',
  _server_new: '',
  _pms_base: '',
  _baseurl: '',
  _nextBaseurl: '',
  _travel: '',
  /** Travel of the companies that try a new version. */
  _clientuat: '',
  /** Travel of the company that tests the app itself. */
  _travelTest: '',
  _investment_base: '',
  _attachment_download: '',
  _file_upload_path: '',
  _image_path: '',
  _inv_upload_image: '',
  _lms: '',
}
export type ServerBase = keyof typeof noServers

/** All that differs between one installation of the suite and the next. */
export interface Deployment {
  /** The app's id in the stores, by which the version service knows it too, and its name on the phone. */
  appID: string
  appName: string
  settings: Partial<Settings>
  /** Settings of single companies, by company code. */
  companies: Record<string, Partial<Settings>>
  /** Server sets by name; a company without an entry in `serverSetOf` uses `settings.kelvoLiveServer`. */
  serverSets: Record<string, Record<ServerBase, string>>
  serverSetOf?: Record<string, string>
  /** Paths of the request keys that are not their own path. */
  paths?: Record<string, string>
  /** Shared with the servers. They lie in the app's code, where everybody who has the app can read them. */
  keys: {
    /** Ends the text from which both sides make the initialisation vector; six characters. */
    iv: string
    /** Signs request bodies; Base64. */
    HashKey: string
    /** Encrypts identity numbers; 16 characters. */
    aesKey: string
    /** Names the app to the performance-management service; six characters. */
    pmsApiKey: string
    /** Deciphers the e-mail addresses and mobile numbers of the bank's staff relations; 16 characters. */
    sundriesEmpDataKey: string
    maps?: string
    /** Lets the chat ask the push service for a notification; Base64. Whoever takes it out of the app can send any. */
    pushRestApiKey: string
  }
  /**
   * What the content-security policy allows beside the servers named here, and pictures and frames over https.
   * `requests` needs the hosts to which the servers' links lead, such as the store of documents.
   */
  services: Record<'scripts' | 'images' | 'requests' | 'frames', string[]>
  /** The micro-services that know the app's versions where the company's own don't. */
  versionServer: string
  /** Where the performance service lies: the hosts of the Gulf's portals, and the companies with a directory of their own. */
  performance: { gulfTest: string; gulfLive: string; pelkConfiguration: string[] }
  /** Codes of the grades of Rovan's staff. */
  rovanGrades: { operational: string[]; nonOperational: string[] }
  /** Keeps the addresses of places, for the suite's own look-up. */
  addressSaving: string
  /** The maps service's look-up of addresses. */
  geocoding: string
  /** Its way by road between two points, and the length of that way alone. */
  directions: string
  distances: string
  /** Android apps that make positions up: their packages and names. */
  fakeLocationApps: { pk: string; name: string }[]
  /** Tells a caller's `ip`, `country` and `city` as JSON. */
  ipInformation: string
  /** The chat's socket server, with the path at which it listens. */
  CHAT_SERVER: string
  /** Where the push service takes notifications, and the app's id there. */
  pushNotifications: string
  pushAppId: string
  /** Hosts that are called with cookies beside the core web service's. */
  allowedWithCredentialsURLs: string[]
  /** Languages offered besides English; `lang` is the code by which screen readers know them. */
  languages: { language: string; lang: string; class: string; name: string; appLanguageId: string }[]
}

/** The same for the rest. */
const without = {
  companies: {},
  versionServer: '',
  performance: { gulfTest: '', gulfLive: '', pelkConfiguration: [] },
  rovanGrades: { operational: [], nonOperational: [] },
  addressSaving: '',
  geocoding: '',
  directions: '',
  distances: '',
  fakeLocationApps: [],
  ipInformation: '',
  CHAT_SERVER: '',
  pushNotifications: '',
  pushAppId: '',
  allowedWithCredentialsURLs: [],
  languages: [],
} satisfies Partial<Deployment>

const noKeys = { iv: '', HashKey: '', aesKey: '', pmsApiKey: '', sundriesEmpDataKey: '', pushRestApiKey: '' }

type Own = Omit<Deployment, keyof typeof without | 'serverSets' | 'keys' | 'services'> &
  Partial<Pick<Deployment, keyof typeof without>> & {
    serverSets: Record<string, Partial<Record<ServerBase, string>>>
    keys: Partial<Deployment['keys']>
    services?: Partial<Deployment['services']>
  }

/** A whole deployment of what a company has decided. */
export const deploy = (own: Own): Deployment => ({
  ...without,
  ...own,
  settings: { kelvoLiveServer: Object.keys(own.serverSets)[0], ...own.settings },
  serverSets: Object.fromEntries(
    Object.entries(own.serverSets).map(([name, servers]) => [name, { ...noServers, ...servers }]),
  ),
  keys: { ...noKeys, ...own.keys },
  services: { scripts: [], images: [], requests: [], frames: [], ...own.services },
})
