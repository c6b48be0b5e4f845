import type { Answers, Asking } from './suite'
import { webPage } from './webPage'

const names: Record<string, string> = {
  joiningPeriod: 'Joining period',
  approveJoiningPeriod: 'Joining periods to approve',
}

/** The newer web application. */
export const next: Answers['next'] = {
  'travelmanagementambra/*': ({ key }: Asking) =>
    webPage(names[key.split('/')[1]!] ?? 'Travel', '<p>Close this window to go back to the app.</p>'),
}

export const open = ['travelmanagementambra/*']
