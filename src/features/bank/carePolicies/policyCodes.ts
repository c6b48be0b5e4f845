import { t } from '#base/translate'
import { type PolicyType, policies } from '#features/bank/pensioner/medical/policies'

/** Each policy's page to enrol on, and the request for its form. */
export const policyCodes = {
  ambrahealthassist: { page: 'assistPolicyLayout', formKey: 'getAssistPolicyForm' },
  ambrahealthcare: { page: 'carePolicyLayout', formKey: 'getCarePolicyForm' },
  ambraelite: { page: 'elitePolicyLayout', formKey: 'getElitePolicyForm' },
} as const satisfies Record<PolicyType, object>

export const isKnownPolicy = (code: string): code is PolicyType => Object.hasOwn(policyCodes, code)

export const policyTitle = (code: string) => t(isKnownPolicy(code) ? policies[code].title : 'Health policy')

/** What it is, in a few words; empty for one that the app doesn't know. */
export const policySummary = (code: string) => (isKnownPolicy(code) ? t(policies[code].summary) : '')
