import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { readStored, writeStored } from '#base/store'

const key = () => `latestFeature_${getCompanyCode()}_${getEmployeeCode()}`

const textsIn = (kept: unknown) =>
  Array.isArray(kept) ? kept.filter((one): one is string => typeof one === 'string') : []

/** The features that this user opened last on this device, newest first: the triggers of their menu entries. */
export const latestFeatures = () => readStored(key(), textsIn) ?? []

/** Notes that the user opens a feature. As many are kept as the home page may have tiles. */
export const latestFeature = (trigger: string) =>
  writeStored(key(), [trigger, ...latestFeatures().filter(known => known !== trigger)].slice(0, 16))
