import type { Attribute, Coupling, Unit } from './units.server'

/** By the id of the attribute type. */
export type ChosenUnits = Record<string, Unit | undefined>

export const unitsIn = (attributes: Attribute[]): ChosenUnits =>
  Object.fromEntries(attributes.map(({ typeId, unit }) => [typeId, unit]))

/** A new or cleared unit empties all that depends on it. */
export function withUnit(
  chosen: ChosenUnits,
  typeId: string,
  unit: Unit | undefined,
  couplings: Coupling[],
): ChosenUnits {
  if (chosen[typeId]?.value === unit?.value) return chosen
  return couplings
    .filter(({ parent, child }) => parent === typeId && child !== typeId)
    .reduce((units, { child }) => withUnit(units, child, undefined, couplings), { ...chosen, [typeId]: unit })
}

/** As the servers take them; a type without a unit goes with an empty one. */
export const sentUnits = (chosen: ChosenUnits) =>
  Object.entries(chosen).map(([attributeTypeID, unit]) => ({
    attributeTypeID,
    attributeTypeUnitID: unit?.value ?? '',
  }))
