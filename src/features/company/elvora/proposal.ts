/*
 * Turns the choices of a re-assignment form into one proposal: a question, a comparison of current
 * and proposed names, and the ids to send. Both functions give undefined while a choice is
 * missing, so the result itself tells whether the form is complete.
 */
import type { ElvoraTarget, ElvoraTicket } from './elvora.server'
import type { ElvoraChoice } from './masters.server'
import type { PickedCategory } from './parts'

/** A re-assignment: what the user is asked, and what is sent. There is none until every field is filled. */
export interface Proposal {
  question: string
  changes: { name: string; current: string; proposed: string }[]
  target: ElvoraTarget
}

export function toCategory(
  ticket: ElvoraTicket,
  { category, subCategory }: PickedCategory,
): Proposal | undefined {
  if (!category || !subCategory) return
  const { label, code } = subCategory
  return {
    question: 'Are you sure you want to Re-Assign Category and Sub-Category ?',
    changes: [
      { name: 'Category', current: ticket.categoryName, proposed: category.label },
      {
        name: 'Sub-Category',
        current: ticket.subCategoryName,
        proposed: code ? `${label} (${code})` : label,
      },
    ],
    target: { categoryId: category.value, subCategoryId: subCategory.value },
  }
}

export function toBranch(
  ticket: ElvoraTicket,
  attributes: ElvoraChoice[],
  units: (ElvoraChoice | undefined)[],
): Proposal | undefined {
  // Attributes, units and the ticket's assignment are matched by position, so all three must keep
  // the same order. An attribute without a unit drops out here.
  const chosen = attributes.flatMap((attribute, position) => {
    const unit = units[position]
    return unit ? { attribute, unit, current: ticket.assignment[position]?.[1] ?? '' } : []
  })
  // One unit for two attributes gives 1 < 2 and no proposal. With no attributes 0 < 0 is false, so
  // the first test has to catch that case.
  if (!chosen.length || chosen.length < attributes.length) return
  return {
    question: 'Are you sure you want to Re-assign Branch and Org Unit?',
    changes: chosen.map(({ attribute, current, unit }) => ({
      name: attribute.label,
      current,
      proposed: unit.label,
    })),
    target: {
      assignment: chosen.map(({ attribute, unit }) => ({
        attributeTypeId: attribute.value,
        attributeTypeUnitID: unit.value,
      })),
    },
  }
}
