import type { InfoAndAttrs, Person } from './transferRequests.server'

/** What the list of reportees hands to the form. */
export interface OrganogramData {
  selectedEmployee: Person
  currentEmpInfoAndAttrs: InfoAndAttrs
}

declare global {
  interface SessionVars {
    organogramData: OrganogramData
  }
}
