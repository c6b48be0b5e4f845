/*
 * Describes the property rows of a branch and turns them into labelled facts for display. Each
 * known code gets its label, even when no row has a text for it.
 */
import { list, type Read, record, text } from '#server/read'

export const branchProperties = list(
  record({
    propertyCode: text,
    attributeCode: text,
    attributeUnitDescription: text,
    masterDescription: text,
  }),
)
type BranchProperties = Read<typeof branchProperties>

/** Those that are shown, by their codes. */
const masterProperties = { circle: 'Circle', zone: 'Zone', region: 'Region', ifsc: 'IFSC' }

/**
 * The code may stand in either column and in any case: "IFSC" in `attributeCode` is found by
 * `ifsc`. The first match decides; if both its texts are empty, a dash is shown.
 */
function textOf(properties: BranchProperties, code: string) {
  const found = properties.find(one =>
    [one.propertyCode, one.attributeCode].some(own => own.toLowerCase() === code),
  )
  return found?.attributeUnitDescription || found?.masterDescription || '-'
}

/** A branch's properties by their labels. */
export const branchFacts = (properties: BranchProperties) =>
  Object.fromEntries(
    Object.entries(masterProperties).map(([code, label]) => [label, textOf(properties, code)]),
  )
