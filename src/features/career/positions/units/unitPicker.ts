import { type TemplateResult, t } from '#frame/view'
import { type Id, isSameId } from '#server/read'
import { matching, type Search, searchField } from '#ui/searchList'
import { type ChosenUnits, withUnit } from './chosenUnits'
import { getCouplingAttributeUnitDetails, type PositionCoupling, type PositionUnit } from './units.server'

interface UnitPicker extends Omit<Search<PositionUnit>, 'choices'> {
  /** The id of the attribute type; one that still has to be fetched is asked for with the first search. */
  typeId: Id | (() => Promise<Id>)
  /** Only the units that go with this one are offered. */
  parent?: PositionUnit
  value: PositionUnit | undefined
  onChange: (unit: PositionUnit | undefined) => void
}

/** A field for one unit of an attribute type. It searches from two characters, unless told otherwise. */
export function unitPicker({ typeId, parent, ...options }: UnitPicker): TemplateResult {
  const choices = async (typed: string) => {
    const id = typeof typeId === 'function' ? await typeId() : typeId
    return id ? matching(await getCouplingAttributeUnitDetails(id, parent?.value), typed) : []
  }
  return searchField({ ...options, choices, delay: 700 })
}

interface UnitPickers {
  types: { typeId: Id; name: string }[]
  couplings: PositionCoupling[]
  value: ChosenUnits
  onChange: (units: ChosenUnits) => void
  leastLength?: number
  /** Of the form around them, if there is one. */
  mark?: (name: string) => Pick<Search<PositionUnit>, 'id' | 'error'>
}

/** A picker for each type, in which a child follows its parent. */
export const unitPickers = ({ types, couplings, value, onChange, leastLength, mark }: UnitPickers) =>
  types.map(({ typeId, name }) =>
    unitPicker({
      ...mark?.(`unit ${typeId}`),
      label: t(name),
      typeId,
      leastLength,
      parent: value[couplings.find(({ child }) => isSameId(child, typeId))?.parent ?? ''],
      value: value[typeId],
      onChange: unit => onChange(withUnit(value, typeId, unit, couplings)),
    }),
  )
