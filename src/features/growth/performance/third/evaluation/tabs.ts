import { type TemplateResult, t } from '#frame/view'
import { tabs } from '#ui/tabs'

const titles = {
  goals: 'Goals',
  comp_eval: 'Competency evaluation',
  development_needs: 'Development needs',
  progress_path: 'Progress paths',
  scoring: 'Scoring',
  // It is known last whether there is one: at the end it moves no other from under the finger.
  potential: 'Potential',
}

export type EvaluationTab = keyof typeof titles

const all = Object.keys(titles) as EvaluationTab[]

export type Variant = 'third' | 'fourth' | 'matrix'

const offered: Record<Variant, EvaluationTab[]> = {
  third: ['goals', 'comp_eval', 'development_needs', 'scoring'],
  fourth: all,
  matrix: all,
}

/** A variant's tabs without those that are switched off. */
export const tabsOf = (variant: Variant, switches: Partial<Record<EvaluationTab, boolean>> = {}) =>
  offered[variant].filter(tab => switches[tab] !== false)

/** `named` holds a template's own titles. */
export const tabTitle = (tab: EvaluationTab, named: Partial<Record<EvaluationTab, string>>) =>
  named[tab] || t(titles[tab])

export const tabBar = (
  shown: EvaluationTab[],
  chosen: EvaluationTab,
  onChange: (tab: EvaluationTab) => void,
  named: Partial<Record<EvaluationTab, string>> = {},
): TemplateResult =>
  tabs({
    label: t('Evaluation'),
    value: chosen,
    choices: shown.map(value => ({ value, label: tabTitle(value, named) })),
    onChange,
  })
