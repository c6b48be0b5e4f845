import { getCompanyCode, getEmployeeCode } from './identity'
import { readStored, writeStored } from './store'

const key = () => `latestFeature_${getCompanyCode()}_${getEmployeeCode()}`

/** The features that this user opened last on this device, newest first: the `pageName` of their menu entries. */
export const latestFeatures = () => readStored<string[]>(key()) ?? []

/** Notes that the user opens a feature; the last five are kept. */
export const latestFeature = (pageName: string) =>
  writeStored(key(), [pageName, ...latestFeatures().filter(name => name !== pageName)].slice(0, 5))
