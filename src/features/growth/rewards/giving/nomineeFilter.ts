import type { NomineeQuery } from './giving.server'

/** The chosen unit of each attribute type, by the type's id. */
export type NomineeFilter = Record<string, string>

const chosenIn = (filter: NomineeFilter) => Object.entries(filter).filter(([, unitId]) => unitId)

export const filterCount = (filter: NomineeFilter) => chosenIn(filter).length

export const nomineeQuery = (filter: NomineeFilter): NomineeQuery => ({
  attributeTypeIds: chosenIn(filter)
    .map(([typeId]) => typeId)
    .join(),
  attributeTypeUnitIds: chosenIn(filter)
    .map(([, unitId]) => unitId)
    .join(),
})
