import { html, nothing, type TemplateResult } from 'lit'
import { t } from '#base/translate'

/** What a colour means: chosen, done, waiting, wrong or refused, leave, ended, given up. */
export type Tone = 'primary' | 'success' | 'warning' | 'danger' | 'info' | 'secondary' | 'dark'

/** Written out, since the build keeps only the classes that the source names. */
const colours: Record<Tone, string> = {
  primary: 'bg-primary-subtle text-primary-emphasis',
  success: 'bg-success-subtle text-success-emphasis',
  warning: 'bg-warning-subtle text-warning-emphasis',
  danger: 'bg-danger-subtle text-danger-emphasis',
  info: 'bg-info-subtle text-info-emphasis',
  secondary: 'bg-secondary-subtle text-secondary-emphasis',
  dark: 'bg-dark-subtle text-dark-emphasis',
}

/** Where something stands, in a word and a colour. */
export const badge = (tone: Tone, text: string): TemplateResult =>
  html`<span class="badge ${colours[tone]}">${t(text, 'state')}</span>`

const decisions: [RegExp, Tone][] = [
  [/^(approved|accepted)/i, 'success'],
  [/^rejected/i, 'danger'],
  [/pending|^returned/i, 'warning'],
]

/** What became of a request, by the word that its server has for it. */
export const decisionBadge = (status?: string) =>
  status ? badge(decisions.find(([word]) => word.test(status))?.[1] ?? 'secondary', status) : nothing
