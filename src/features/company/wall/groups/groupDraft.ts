import { type Day, isDay } from '#base/days'
import type { Faults } from '#ui/form'
import type { GroupDetails } from './groups.server'

/** A group as its form shows it. */
export const groupDraftOf = (group?: GroupDetails) => ({
  name: group?.groupName ?? '',
  description: group?.description ?? '',
  /** A chosen file, the address of the stored one, or empty. */
  icon: (group?.groupImage ?? '') as File | string,
  startDate: group?.startDate ?? '',
  endDate: group?.endDate ?? '',
  addedAttributes: group?.addedAttributes ?? [],
  members: group?.members ?? [],
  admins: group?.admins ?? [],
  approvers: group?.approvers ?? [],
})

export type GroupDraft = ReturnType<typeof groupDraftOf>

/** A group that has begun keeps its start. */
export function groupFaults(draft: GroupDraft, today: Day, storedStart?: Day): Faults<GroupDraft> {
  const { name, startDate, endDate, addedAttributes } = draft
  const isPast = startDate < today && startDate !== storedStart
  return {
    name: !name.trim() && 'Please enter the name of the group.',
    startDate: isDay(startDate)
      ? isPast && 'The date cannot be in the past.'
      : 'Please choose the start date.',
    // Most groups have no end.
    endDate: isDay(endDate) && endDate < startDate && 'The end date cannot be before the start date.',
    addedAttributes:
      addedAttributes.length > 200
        ? 'Please choose at most 200 entries.'
        : addedAttributes.some(({ units }) => !units.length) && 'Please choose a value for each attribute.',
  }
}
