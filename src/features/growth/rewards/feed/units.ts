/** A value that a list can be narrowed to. */
export interface RewardUnit {
  /** The id of its attribute type, or "badges". */
  kind: string
  id: string
  name: string
}

export const isSameUnit = (one: RewardUnit) => (other: RewardUnit) =>
  one.kind === other.kind && one.id === other.id

const idsOf = (units: RewardUnit[], kind: string) =>
  units.filter(unit => unit.kind === kind).map(({ id }) => id)

/** Three lists with commas; the units stand kind after kind. */
export function unitQuery(units: RewardUnit[]) {
  const types = [...new Set(units.map(({ kind }) => kind))].filter(kind => kind !== 'badges')
  return {
    badgeIds: idsOf(units, 'badges').join(),
    attributeTypeIds: types.join(),
    attributeTypeUnitIds: types.flatMap(type => idsOf(units, type)).join(),
  }
}
export type UnitQuery = ReturnType<typeof unitQuery>
