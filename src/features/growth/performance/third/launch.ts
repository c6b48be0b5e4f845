import { getCompanyCode } from '#base/identity'
import { settings } from '#base/settings'
import { ask } from '#server/servers'
import { authenticateUserForPMS } from '../shared/request'

declare global {
  interface Settings {
    /** The companies, in lower case, whose performance management is called "E-PMS". */
    rovanConfiguration: string[]
  }
}

export const ownPmsName = () =>
  settings.rovanConfiguration?.includes(getCompanyCode().toLowerCase()) ? 'E-PMS' : undefined

/** The dashboard opens only for those whom the performance server knows. */
export const beforePms = () => ask(authenticateUserForPMS)
