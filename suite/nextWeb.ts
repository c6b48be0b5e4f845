import { nameOf } from './company'
import { type Answers, type Asking, refuse } from './suite'
import { webPage } from './webPage'

const names: Record<string, string> = {
  joiningPeriod: 'Joining period',
  approveJoiningPeriod: 'Joining periods to approve',
  applyLtcHtc: 'LTC and HTC claims',
}

const wayBack = '<p>Close this window to go back to the app.</p>'

/** The newer web application. */
export const next: Answers['next'] = {
  'travelmanagementambra/*': ({ key }: Asking) => webPage(names[key.split('/')[1]!] ?? 'Travel', wayBack),

  /** Signs in whoever the launch input names, and shows the part that it asks for. */
  auth({ suite, query, decrypt }: Asking) {
    const { authToken, submodule } = JSON.parse(decrypt(query.input, query.syncVal))
    const login = suite.logins.get(authToken) ?? refuse('This login has ended.')
    return webPage(names[submodule] ?? 'KelvoHR', `<p>Signed in as ${nameOf(login.person)}.</p>${wayBack}`)
  },
}

export const open = ['travelmanagementambra/*', 'auth']
