import { getCompanyCode } from '#base/identity'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import deployment from '#deployment'
import { count, first, list, map, record, text } from '#server/read'
import { coreService, microService, orNone } from '#server/servers'

/** A kind of request, as the company's rules know it. */
interface RuleKind {
  ModuleCode?: string
  SubModuleCode?: string
  ActionCode?: string
  ReasonCode?: string
}

const requestOf = ({ ModuleCode, SubModuleCode, ActionCode, ReasonCode }: RuleKind) => ({
  ModuleCode: ModuleCode || 'Widget',
  SubModuleCode: SubModuleCode || 'HD',
  ActionCode: ActionCode ?? '',
  ReasonCode: ReasonCode ?? '',
  SubscriptionName: getCompanyCode(),
  Token: user?.authToken ?? '',
  TokenValue: getCompanyCode(),
})

const silent = { quiet: true, anyCode: true } as const

/** The number of the rules that hold for the user, found by the attribute on which the company bases them. */
export const getAttributeViaModule = (AttributeUnitConfig: number, kind: RuleKind = {}) =>
  coreService.post(
    'getAttributeViaModule',
    { ...requestOf(kind), AttributeUnitConfig },
    map(
      record({ Table1: first(record({ CombinationID: count })) }),
      ({ Table1 }) => Table1?.CombinationID ?? 0,
    ),
    silent,
  )

/** The same, with that attribute asked for first; 0 where there are no rules. */
export const getAttributeBasedOnConfiguration = (kind: RuleKind = {}) =>
  coreService
    .post(
      'getAttributeBasedOnConfiguration',
      requestOf(kind),
      record({ Table1: first(record({ AttributeBasedOn: count })) }),
      silent,
    )
    .then(({ Table1 }) => getAttributeViaModule(Table1?.AttributeBasedOn ?? 0, kind))

const approver = record({ code: text, name: text })

/** Who decides on a kind of request. */
export const getApproverListMs = (ModuleCode: string, Parameter1?: string, Parameter2?: string) =>
  microService.get(
    'msGetApproverListCommon',
    { ModuleCode, Parameter1: Parameter1 || undefined, Parameter2: Parameter2 || undefined },
    list(approver),
    orNone,
  )

// The suite's other parts share the names of the two checks below: they stay though nobody here calls them.

/** Whether a leave may start and end with these parts of the day; `excluded` lists by start what may not end it. */
export const checkLeavePartCombination = (excluded: Record<string, string[]>, start: string, end: string) =>
  !excluded[start.replace(/\s/g, '_')]?.includes(end)

declare global {
  interface SessionVars {
    attributeGrades: { AttributeTypeUnitCode?: string }
  }
}

/** The grade group of the user at a company whose rules know two: 1 operational, 2 not; 0 for all others. */
export function checkRovanAttributeTypeUnitCode() {
  const code = sessionVars.attributeGrades?.AttributeTypeUnitCode ?? ''
  const { operational, nonOperational } = deployment.rovanGrades
  if (operational.includes(code)) return 1
  return nonOperational.includes(code) ? 2 : 0
}

/** Whether the company offers rewards and recognition to the user. */
export const isRnRActivated = () =>
  ['RNR', 'RnR', 'rewards'].some(flag => sessionVars.pageNavigationObject?.[flag] === 'Y')
