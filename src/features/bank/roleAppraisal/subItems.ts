/*
 * Holds the sub-tabs of each dashboard item and how each draws its list. subItemsOf looks an item
 * up by its code and leaves out the tabs that need a team when the user's TeamCount is 0 or
 * missing. It asks for own keys only, so an unknown code, even one such as 'constructor', gives an
 * empty list. Views are made when `list` is called, with the narrowing of that moment.
 */
import { user } from '#base/user'
import { view } from '#frame/slot'
import type { TemplateResult } from '#frame/view'
import type { SubTab } from '../subTabs'
import type { AppraisalNarrowing, FilterSource } from './filter/selectedFilter'

/**
 * A tab without needsTeam is there for everyone.
 */
interface SubItem extends SubTab {
  needsTeam?: boolean
  hasSearch?: boolean
  /** The filter that it offers. */
  from?: FilterSource
  /** `onStatuses` is for a list whose own cards choose the filter's statuses. */
  list: (narrowing: AppraisalNarrowing, onStatuses: (ids: string[]) => void) => TemplateResult
}

/**
 * Spread into each team tab, so that hiding it from users without a team cannot be forgotten for
 * one flag alone.
 */
const forTeam = { needsTeam: true, hasSearch: true }

/**
 * The tabs keep the order written here, as filtering does not rearrange them. Those under myroles
 * ignore the narrowing.
 */
const cdsDashboardSubItems: Record<string, SubItem[]> = {
  myroles: [
    { fieldCode: 'myroles', title: 'My roles', list: () => view('cdsMyRolesView') },
    { fieldCode: 'annualgrade', title: 'Annual grade', list: () => view('annualGradingReportView') },
    { fieldCode: 'myperformance', title: 'Monthly scores', list: () => view('myPerformanceView') },
    { fieldCode: 'selfappraisal', title: 'Self-appraisal', list: () => view('selfAppraisalListView') },
    { fieldCode: 'ciftagging', title: 'CIF tagging', list: () => view('cdsEmpCifListView') },
  ],
  myteam: [
    {
      ...forTeam,
      fieldCode: 'confirmrole',
      title: 'Confirm roles',
      from: 'assign',
      // The one list that takes onStatuses, so the narrowing travels as a named option beside it.
      list: (narrowing, onStatuses) => view('cdsAssignRolesView', { narrowing, onStatuses }),
    },
    {
      ...forTeam,
      fieldCode: 'repaCloser',
      title: 'Close roles',
      // Here the narrowing itself is the view's options, not a field of them. The two shapes are
      // not interchangeable.
      list: narrowing => view('roleCloserRepaView', narrowing),
    },
    {
      ...forTeam,
      fieldCode: 'revaCloser',
      title: 'Review closures',
      list: narrowing => view('revaDashboardView', narrowing),
    },
    {
      ...forTeam,
      fieldCode: 'cifapproval',
      title: 'CIF approval',
      from: 'cif',
      list: narrowing => view('cdsMyTeamCifListView', narrowing),
    },
  ],
  feedback: [
    {
      fieldCode: 'myfeedback',
      title: 'My feedback',
      hasSearch: true,
      // Both feedback tabs draw the same view, which tells them apart by isTeam.
      list: narrowing => view('cdsFeedbackListView', { narrowing }),
    },
    {
      ...forTeam,
      fieldCode: 'teamfeedback',
      title: 'Team feedback',
      from: 'feedBack',
      list: narrowing => view('cdsFeedbackListView', { narrowing, isTeam: true }),
    },
  ],
}

/** The sub-tabs of a dashboard item that the user may see. */
export const subItemsOf = (tabCode: string) =>
  Object.hasOwn(cdsDashboardSubItems, tabCode)
    ? cdsDashboardSubItems[tabCode]!.filter(({ needsTeam }) => !needsTeam || user?.TeamCount)
    : []
