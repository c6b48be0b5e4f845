import { getAttributeUnits } from '#server/attributes'
import type { NomineeQuery } from './giving.server'

/** The chosen unit of each attribute type, by the type's id; empty for any of its units. */
export type NomineeFilter = Record<string, string>

export const nomineeFilterCount = (filter: NomineeFilter) => Object.keys(filter).length

async function unitsIn([typeId, unitId]: [typeId: string, unitId: string]) {
  return unitId || (await getAttributeUnits(typeId)).map(({ attributeTypeUnitID }) => attributeTypeUnitID)
}

export const nomineeQuery = async (filter: NomineeFilter): Promise<NomineeQuery> => ({
  attributeTypeIds: Object.keys(filter).join(),
  attributeTypeUnitIds: (await Promise.all(Object.entries(filter).map(unitsIn))).join(),
})
