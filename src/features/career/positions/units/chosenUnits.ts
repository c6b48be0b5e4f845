import { asGiven, type Id, isSameId } from '#server/read'
import type { PositionAttribute, PositionCoupling, PositionUnit } from './units.server'

/** By the id of the attribute type. */
export type ChosenUnits = Record<string, PositionUnit | undefined>

export const unitsIn = (attributes: PositionAttribute[]): ChosenUnits =>
  Object.fromEntries(attributes.map(({ typeId, unit }) => [typeId, unit]))

/** A new or cleared unit empties all that depends on it. */
export function withUnit(
  chosen: ChosenUnits,
  typeId: Id,
  unit: PositionUnit | undefined,
  couplings: PositionCoupling[],
): ChosenUnits {
  if (chosen[typeId]?.value === unit?.value) return chosen
  return couplings
    .filter(({ parent, child }) => isSameId(parent, typeId) && !isSameId(child, typeId))
    .reduce((units, { child }) => withUnit(units, child, undefined, couplings), { ...chosen, [typeId]: unit })
}

/** As the servers take them; a type without a unit goes with an empty one. */
export const sentUnits = (chosen: ChosenUnits, types: { typeId: Id }[]) =>
  Object.entries(chosen).map(([typeId, unit]) => ({
    attributeTypeID: asGiven(
      typeId,
      types.map(type => type.typeId),
    ),
    attributeTypeUnitID: unit?.value ?? '',
  }))
export type SentUnit = ReturnType<typeof sentUnits>[number]
