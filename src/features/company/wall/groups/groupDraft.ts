import { type Day, isDay } from '#base/days'
import type { Faults } from '#ui/form'
import type { GroupDetails, WallUnit } from './groups.server'

export interface Named {
  value: string
  label: string
}

/** A kind of attribute, and those of its units whose people belong to the group. */
export interface AddedAttribute extends Named {
  units: Named[]
}

/** A group as its form shows it. */
export interface GroupDraft {
  name: string
  description: string
  /** A chosen file, the address of the stored one, or empty. */
  icon: File | string
  startDate: Day
  endDate: Day
  addedAttributes: AddedAttribute[]
  members: Named[]
  admins: Named[]
  approvers: Named[]
}

export const unitEntry = (unit: WallUnit): Named => ({
  value: unit.attributeTypeUnitID,
  label: unit.attributeTypeUnitDescription,
})

const peopleOf = (people: GroupDetails['members'] = []) =>
  people.map(({ employeeCode, employeeName }) => ({
    value: employeeCode,
    label: employeeName || employeeCode,
  }))

export const groupDraftOf = (group?: GroupDetails): GroupDraft => ({
  name: group?.groupName ?? '',
  description: group?.description ?? '',
  icon: group?.groupImage ?? '',
  startDate: group?.startDate ?? '',
  endDate: group?.endDate ?? '',
  addedAttributes: (group?.addedAttributes ?? []).map(
    ({ attributeTypeId, attributeTypeDescription, units }) => ({
      value: attributeTypeId,
      label: attributeTypeDescription,
      units: units.map(unitEntry),
    }),
  ),
  members: peopleOf(group?.members),
  admins: peopleOf(group?.admins),
  approvers: peopleOf(group?.approvers),
})

/** A group that has begun keeps its start. */
export function groupFaults(draft: GroupDraft, today: Day, storedStart?: Day): Faults<GroupDraft> {
  const { name, startDate, endDate, addedAttributes } = draft
  const isPast = startDate < today && startDate !== storedStart
  return {
    name: !name.trim() && 'Please enter the name of the group.',
    startDate: isDay(startDate)
      ? isPast && "The date can't be in the past."
      : 'Please choose the start date.',
    endDate: isDay(endDate)
      ? endDate < startDate && "The end date can't be before the start date."
      : 'Please choose the end date.',
    addedAttributes:
      addedAttributes.length > 200
        ? 'Please choose at most 200 entries.'
        : addedAttributes.some(({ units }) => !units.length) && 'Please choose a value for each attribute.',
  }
}
