/*
 * Builds the two controls that depend on a goal policy: the choice among its frequencies and the
 * button to its questionnaire. Both accept a policy that is still undefined: the choice then holds
 * only its disabled placeholder, and the button gives way to `nothing`.
 */
import { html, nothing, t } from '#frame/view'
import { asGiven, type Id } from '#server/read'
import { select } from '#ui/choices'
import { showQuestioner } from '../questionnaire/showQuestioner'
import type { GoalPolicy, Reportee } from './team.server'

export const frequencyChoice = (
  policy: GoalPolicy | undefined,
  value: Id | undefined,
  onChange: (frequencyCode: Id) => void,
) =>
  select({
    id: 'selectFrequencyOption',
    label: t('Frequency'),
    value: value ?? '0',
    choices: [
      { value: '0', label: t('Select Frequency'), isDisabled: true },
      ...(policy?.frequencies ?? []).map(one => ({ value: one.frequncyCode, label: one.frequecyCodeDesc })),
    ],
    // The policy's own codes go along with the chosen one, so that `onChange` gets an `Id`;
    // without a policy that list is empty.
    onChange: code => onChange(asGiven(code, policy?.frequencies.map(one => one.frequncyCode) ?? [])),
  })

/** Leads to the policy's questionnaire, where it has one: the user's own, or the one about a reportee. */
export const questionnaireButton = (
  policy: GoalPolicy | undefined,
  reportee?: Pick<Reportee, 'employeeId' | 'employeeName'>,
) =>
  policy?.questionnaireEnabled
    ? html`<button
        class="btn btn-light"
        @click=${() => showQuestioner({ apTemplateId: policy.apTemplateId, ...reportee })}
      >
        ${policy.questionnaireTabName || t('Questionnaire')}<i class="bi bi-arrow-right"></i>
      </button>`
    : nothing
