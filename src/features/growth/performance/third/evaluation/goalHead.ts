import { html, type TemplateResult, t } from '#frame/view'
import { emptyState } from '#ui/states'
import { evaluatedBadge, weightText } from '../../shared/goalFacts'

export const noGoals = () => emptyState({ title: t('This sheet has no goals') })

interface Head {
  name: string
  weightage: number
  /** A template's own name of the weightage. */
  label?: string
  isEvaluated: boolean
}

/** A goal in a `.list-group`, which leads to its evaluation. */
export const goalLink = ({ name, weightage, label, isEvaluated }: Head, onOpen: () => void): TemplateResult =>
  html`<button class="list-group-item list-group-item-action" @click=${onOpen}>
    <span><b>${name || t('Goal')}</b><small>${`${label || t('Weightage')} ${weightText(weightage)}`}</small></span>
    ${evaluatedBadge(isEvaluated)}<i class="bi bi-chevron-right"></i>
  </button>`
