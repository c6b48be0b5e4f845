import { settings } from '#base/settings'
import { session } from '#base/vars'
import { getValueFromCookies } from '#device/cookies'
import { needNetwork } from '#server/errors'
import { openSignedIn } from './signedIn'

export interface BotRole {
  ScreenCode: string
  Applicable: string
}

/** What the bot may talk about with the user. */
export function GetRoles(roles: BotRole[]) {
  const has = (code: string) =>
    roles.some(({ ScreenCode, Applicable }) => ScreenCode === code && Applicable === 'Y')
  return {
    Attendance: has('Attendance'),
    RNR: has('RNR'),
    Approval: has('Approval'),
    EmployeeDirectory: has('EmployeeDirectory'),
    GeoConfiguration: false,
    Helpdesk: has('Helpdesk'),
    FAQ: has('FAQ'),
    Covid19: true,
    Rss: true,
    HRHandbook: has('HRHandbook'),
    Home: true,
  }
}

/** The web portal's cookies that the bot uses; the last two are asked for just as they stand. */
const portalCookies = [
  'ASP.NET_SessionId',
  'ELCM_CurrentTimeSpan',
  'DADA_ELCM_CurrentTimeSpan',
  'SubscriptionDetails',
  'DADA_SubscriptionDetails',
  'SubscriptionName',
  'EmpCode',
  'CompanyCode',
  'IsDataType',
  'DADA_IsDataType',
  'ConfigurationMode',
  'DADA_ConfigurationMode',
  'SignUpIDUpd',
  'DADA_SignUpIDUpd',
  'PayrollIntegration',
  'DADA_PayrollIntegration',
  'CountryID',
  'DADA_CountryID',
  'AuthToken',
  'TokenValue',
  'DADA_TokenValue',
  ';  Path',
  'DADA_;  Path',
]

/** The cookies that could be read, by name. */
async function GetTokenForBot() {
  const cookies: Record<string, string> = {}
  for (const name of portalCookies) {
    const value = await getValueFromCookies(name)
    if (value !== undefined && value !== '-0001') cookies[name] = value
  }
  return cookies
}

type SpeechEvent = { event: 'start' | 'end' } | { event: 'data'; data: string }

interface Recogniser extends EventTarget {
  start(): void
  stop(): void
}

interface Recognised extends Event {
  results: { transcript: string }[][]
}

/** Listens to the user once; the end is told after the text and again when the phone has stopped listening. */
export function StartSpeechRecognition(options: object, tell: (event: SpeechEvent) => void) {
  const { SpeechRecognition, webkitSpeechRecognition } = window as unknown as Record<
    string,
    new () => Recogniser
  >
  const Kind = SpeechRecognition ?? webkitSpeechRecognition
  if (!Kind) return tell({ event: 'end' })
  const recogniser = Object.assign(new Kind(), options)
  recogniser.addEventListener('start', () => {
    if (session.device.iOS) setTimeout(() => recogniser.stop(), 5000)
    tell({ event: 'start' })
  })
  recogniser.addEventListener('result', event => {
    tell({ event: 'data', data: (event as Recognised).results[0]?.[0]?.transcript ?? '' })
    tell({ event: 'end' })
  })
  recogniser.addEventListener('end', () => tell({ event: 'end' }))
  recogniser.start()
}

/** The page gets what it needs in `kelvoHR`, asks for speech with `{ speech: options }` and hears it in `onSpeech`. */
export async function showBot(roles: BotRole[]) {
  await needNetwork()
  await openSignedIn(settings.chatBotURL!, {
    signIn: async () => {
      const given = JSON.stringify({ roles: GetRoles(roles), cookies: await GetTokenForBot() })
      return `window.kelvoHR = ${given}; window.onKelvoHR?.(window.kelvoHR)`
    },
    onMessage({ speech }, page) {
      if (typeof speech !== 'object' || !speech) return
      StartSpeechRecognition(speech, event => page.run(`window.onSpeech?.(${JSON.stringify(event)})`))
    },
  })
}
