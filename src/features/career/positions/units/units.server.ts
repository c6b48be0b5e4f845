import { onceALogin } from '#base/once'
import { typeWithCode } from '#server/attributes'
import { type Id, id, inside, list, map, named, type Read, record, rowsWith, text, yes } from '#server/read'
import { microService, orNone } from '#server/servers'
import { lastOfEach } from '../doubles'
import { inPlace } from '../positions.server'

/** One of an attribute type's values, as a search field holds it. */
export interface PositionUnit {
  value: Id
  label: string
}

const attribute = map(
  record({
    attributeTypeID: id,
    attributeTypeDescription: text,
    attributeTypeUnitID: id,
    attributeTypeUnitDescription: text,
    attributeTypeUnitCode: text,
    isAppicable: yes,
  }),
  ({ attributeTypeUnitID: value, attributeTypeUnitDescription: label, ...row }) => ({
    typeId: row.attributeTypeID,
    name: row.attributeTypeDescription,
    /** One without a name is kept, so that a save doesn't erase it. */
    unit: label || !['', '0'].includes(String(value)) ? ({ value, label } as PositionUnit) : undefined,
    unitCode: row.attributeTypeUnitCode,
    /** A promotion or deputation may change it. */
    isApplicable: row.isAppicable,
  }),
)
export type PositionAttribute = Read<typeof attribute>

/** The attributes of a position or a person, one for each name. */
export const attributes = map(rowsWith('name', attribute), rows => lastOfEach(rows, ({ name }) => name))

const attributeType = record({
  attributeTypeId: named('attributeTypeID', id),
  attributeTypeCode: text,
  attributeTypeDescription: text,
})
export type PositionAttributeType = Read<typeof attributeType>

export const getAllAttributesMaster = onceALogin(() =>
  microService.get(
    'getAllAttributesMaster',
    { SingleMultiple: 1 },
    rowsWith('attributeTypeId', attributeType),
    inPlace,
  ),
)

/** The id of the type with this code, which is in small letters; '' where the company has none. */
export const typeIdOf = async (code: string) =>
  typeWithCode(await getAllAttributesMaster(), code)?.attributeTypeId ?? ''

/** The child's units depend on the parent's: a grade on the designation. */
const coupling = record({
  child: named('attributeTypeChildID', id),
  parent: named('attributeTypeParentID', id),
})
export type PositionCoupling = Read<typeof coupling>

export const getCouplingMasterDetails = () =>
  microService.get(
    'getCouplingMasterDetails',
    undefined,
    inside('attributeCouplingList', list(coupling)),
    orNone,
  )

const unit = record({
  value: named(['attributeTypeUnitID', 'unitValue'], id),
  label: named(['attributeTypeUnitDescription', 'unitDesc'], text),
})

/** The units of a type that go with the parent's unit; all of them without one. */
export const getCouplingAttributeUnitDetails = (
  ChildTypeId: Id,
  ParentUnitIds: Id = '',
): Promise<PositionUnit[]> =>
  microService.get(
    'getCouplingAttributeUnitDetails',
    { ParentUnitIds, ChildTypeId },
    rowsWith('label', unit),
    orNone,
  )
