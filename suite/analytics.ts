import type { IpInformation } from '#device/ipAddress'
import type { Answers } from './suite'

/** The maker's collectors of events; the list of requests keeps what they got. */
export const microService: Answers['microService'] = {
  loggerAnalytics: () => null,
  webAnalytics: () => null,
}

export const portal: Answers['portal'] = {
  ipInformation: (): IpInformation => ({ ip: '203.0.113.7', country: 'India', city: 'Pune' }),
}

export const open = ['loggerAnalytics', 'webAnalytics', 'ipInformation']
