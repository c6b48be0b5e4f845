/*
 * Describes the views of the award dashboard as constant data and works out which of them a user
 * gets and where to start. The order in which views and tabs are written matters, because the
 * first one offered is the fallback.
 */
import type { AwardRoles } from '#features/home/menu/menu.server'
import type { AwardView } from '../awardInHand'

/**
 * The literal types kept by as const are what AwardTab is built from. Each view needs at least one
 * tab, since callers take the first without a check.
 */
export const views = {
  nominate: {
    role: 'isNominator',
    label: 'Nomination',
    colours: 'bg-primary-subtle text-primary-emphasis',
    tabs: [
      { value: 'current', label: 'Current' },
      { value: 'previous', label: 'Previous' },
    ],
  },
  approve: {
    role: 'isApprover',
    label: 'Approval',
    colours: 'bg-warning-subtle text-warning-emphasis',
    tabs: [
      { value: 'pending', label: 'Pending' },
      { value: 'progress', label: 'In progress' },
      { value: 'final', label: 'Final' },
    ],
  },
  hr: {
    role: 'isHR',
    label: 'HR',
    colours: 'bg-success-subtle text-success-emphasis',
    tabs: [{ value: 'hr', label: 'HR' }],
  },
} as const

export type AwardTab = (typeof views)[AwardView]['tabs'][number]['value']

export const viewsOf = (roles: AwardRoles) =>
  (Object.keys(views) as AwardView[]).filter(view => roles[views[view].role])

/** The view and tab that are wanted, where the user has them; else the first ones. */
export function viewPlace(offered: AwardView[], wantedView?: string, wantedTab?: string) {
  // With only approve offered, a wanted hr view and hr tab give approve and pending. With nothing
  // offered the result is undefined, which callers must handle.
  const view = offered.find(one => one === wantedView) ?? offered[0]
  if (!view) return undefined
  const { tabs } = views[view]
  return { view, tab: (tabs.find(({ value }) => value === wantedTab) ?? tabs[0]).value }
}
