import { sessionVars } from '#base/vars'
import { keepBeside, unsentAt } from '#frame/unsent'
import type { Query } from '#server/addresses'
import {
  count,
  type Id,
  id,
  isSameId,
  list,
  named,
  optional,
  type Read,
  record,
  text,
  yes,
} from '#server/read'
import { quiet } from '#server/servers'
import { type PmsUser, pms } from './request'

/** When the steps of an appraisal start and end for one level. They stay texts: the gates read them. */
const dates = record({
  LevelId: count,
  CreateDate: text,
  GoalSettinStartDate: text,
  GoalSettinEndDate: text,
  GoalApprovalStartdate: text,
  GoalApprovalEnddate: text,
  EvaluationStartDate: text,
  EvaluationEndDate: text,
  AgileStartDate: text,
  AgileEndDate: text,
  OthersFeedbackStartDate: text,
  OthersFeedbackEndDate: text,
})
export type PolicyDates = Partial<Read<typeof dates>>

export const policy = record({
  AssessmentYearId: text,
  APTemplateId: optional(id),
  PolicyName: named(['PolicyName', 'AssessmentYearId'], text),
  Selected: yes,
  lstPolicyDateConfig: list(dates),
})
export type PmsPolicy = Read<typeof policy>

declare global {
  interface SessionVars {
    /** The appraisal policies, newest first, and the dates of the chosen one, lowest level first. */
    newPmsDashboard: {
      policyDetails?: PmsPolicy[]
      datesForPolicy?: PolicyDates[]
      /** The `AssessmentYearId` of the one to begin with. */
      first?: string
    }
    /** The chosen policy's `AssessmentYearId`. */
    pmsSelectedPolicy: string
    pmsSelectedPolicyAPTemplateID: Id
  }
}

const createdOn = ({ lstPolicyDateConfig }: PmsPolicy) =>
  lstPolicyDateConfig[0]?.CreateDate || '2020-01-06T15:48:09.053'

/** Newest first, and the one to begin with: the last that the server marks, else the first. */
export function arrangePolicies(sent: PmsPolicy[]) {
  const byAge = (one: PmsPolicy, other: PmsPolicy) =>
    Number(createdOn(one) > createdOn(other)) - Number(createdOn(one) < createdOn(other))
  const policies = sent[0]?.lstPolicyDateConfig.length ? sent.toSorted(byAge).reverse() : sent
  return { policies, chosen: sent.findLast(({ Selected }) => Selected) ?? policies.at(0) }
}

/** What the appraisal with this template is called. */
export const policyNameOf = (template: Id) =>
  sessionVars.newPmsDashboard?.policyDetails?.find(one => isSameId(one.APTemplateId, template))?.PolicyName

const yearIs = (assessmentYearId: string) => (one: PmsPolicy) => one.AssessmentYearId === assessmentYearId

const chosenCycle = 'performance cycle'

/** From now on the gates and the lists follow this policy. */
export function choosePolicy(assessmentYearId: string) {
  const known = sessionVars.newPmsDashboard
  const chosen = known?.policyDetails?.find(yearIs(assessmentYearId))
  if (!chosen) return
  const datesForPolicy = chosen.lstPolicyDateConfig.toSorted((one, other) => one.LevelId - other.LevelId)
  sessionVars.newPmsDashboard = { ...known, datesForPolicy }
  sessionVars.pmsSelectedPolicy = chosen.AssessmentYearId
  sessionVars.pmsSelectedPolicyAPTemplateID = chosen.APTemplateId
  keepBeside(chosenCycle, () => sessionVars.pmsSelectedPolicy)
}

/** Whether the user has gone to another policy than the first, and may stay there. */
function isOwnChoice(policies: PmsPolicy[]) {
  const { policyDetails, first } = sessionVars.newPmsDashboard ?? {}
  const chosen = sessionVars.pmsSelectedPolicy
  if (!policyDetails || !chosen || chosen === first) return false
  // Another person's cycle may stand in neither list.
  return policies.some(yearIs(chosen)) || !policyDetails.some(yearIs(chosen))
}

/** The policies as they are now. One of them is chosen, unless the user has done so. */
export async function loadPolicies(key: string, query: (me: PmsUser) => Query) {
  const { policies, chosen } = arrangePolicies(await pms.get(key, query, list(policy), quiet))
  if (!chosen) return sessionVars.newPmsDashboard?.policyDetails ?? []
  // What was entered before the phone ended the app belongs to the cycle of then.
  const left =
    !sessionVars.newPmsDashboard?.policyDetails &&
    policies.find(({ AssessmentYearId }) => AssessmentYearId === unsentAt(chosenCycle))
  const next = isOwnChoice(policies) ? sessionVars.pmsSelectedPolicy! : (left || chosen).AssessmentYearId
  sessionVars.newPmsDashboard = {
    ...sessionVars.newPmsDashboard,
    policyDetails: policies,
    first: chosen.AssessmentYearId,
  }
  choosePolicy(next)
  return policies
}
