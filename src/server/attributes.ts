import { keptIfAny } from './keptIfAny'
import { type Read, type Reader, record, rowsWith, text } from './read'
import { microService, orNone } from './servers'

/** A way in which a company groups its people: by department, by branch… */
const attributeType = record({
  attributeTypeId: text,
  attributeTypeCode: text,
  attributeTypeDescription: text,
})
export type AttributeType = Read<typeof attributeType>
export const attributeTypes = rowsWith('attributeTypeId', attributeType)

/** One of those groups. */
const attributeUnit = record({ attributeTypeUnitID: text, attributeTypeUnitDescription: text })

const attributLoadMore = <T, Wanted>(attId: string, reader: Reader<T, Wanted>) =>
  microService.get('attributLoadMore', { attId, attUnitId: 0 }, reader, orNone)

export const getAttributeTypes = keptIfAny(() => attributLoadMore('0', attributeTypes))

export const getAttributeUnits = keptIfAny((attributeTypeId: string) =>
  attributLoadMore(attributeTypeId, rowsWith('attributeTypeUnitID', attributeUnit)),
)

/** The first type that has one of these codes, which are in small letters. */
export const typeWithCode = <T extends Pick<AttributeType, 'attributeTypeCode'>>(
  types: T[],
  ...codes: string[]
) => types.find(({ attributeTypeCode }) => codes.includes(attributeTypeCode.toLowerCase()))
