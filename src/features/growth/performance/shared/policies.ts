import { sessionVars } from '#base/vars'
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
export type Policy = Read<typeof policy>

declare global {
  interface SessionVars {
    /** The appraisal policies, newest first, and the dates of the chosen one, lowest level first. */
    newPmsDashboard: { policyDetails?: Policy[]; datesForPolicy?: PolicyDates[] }
    /** The chosen policy's `AssessmentYearId`. */
    pmsSelectedPolicy: string
    pmsSelectedPolicyAPTemplateID: Id
  }
}

const createdOn = ({ lstPolicyDateConfig }: Policy) =>
  lstPolicyDateConfig[0]?.CreateDate || '2020-01-06T15:48:09.053'

/** Newest first, and the one to begin with: the last that the server marks, else the first. */
export function arrangePolicies(sent: Policy[]) {
  const byAge = (one: Policy, other: Policy) =>
    Number(createdOn(one) > createdOn(other)) - Number(createdOn(one) < createdOn(other))
  const policies = sent[0]?.lstPolicyDateConfig.length ? sent.toSorted(byAge).reverse() : sent
  return { policies, chosen: sent.findLast(({ Selected }) => Selected) ?? policies.at(0) }
}

/** What the appraisal with this template is called. */
export const policyNameOf = (template: Id) =>
  sessionVars.newPmsDashboard?.policyDetails?.find(one => isSameId(one.APTemplateId, template))?.PolicyName

/** From now on the gates and the lists follow this policy. */
export function choosePolicy(assessmentYearId: string) {
  const policyDetails = sessionVars.newPmsDashboard?.policyDetails
  const chosen = policyDetails?.find(one => one.AssessmentYearId === assessmentYearId)
  if (!chosen) return
  const datesForPolicy = chosen.lstPolicyDateConfig.toSorted((one, other) => one.LevelId - other.LevelId)
  sessionVars.newPmsDashboard = { policyDetails, datesForPolicy }
  sessionVars.pmsSelectedPolicy = chosen.AssessmentYearId
  sessionVars.pmsSelectedPolicyAPTemplateID = chosen.APTemplateId
}

/** The policies, asked for once a login by whichever generation comes first; one of them is chosen then. */
export async function loadPolicies(key: string, query: (me: PmsUser) => Query) {
  const known = () => sessionVars.newPmsDashboard?.policyDetails
  const sent = known() ?? (await pms.get(key, query, list(policy), quiet))
  const { policies, chosen } = arrangePolicies(sent)
  if (chosen && !known()) {
    sessionVars.newPmsDashboard = { policyDetails: policies }
    choosePolicy(chosen.AssessmentYearId)
  }
  return known() ?? []
}
