import { html, type TemplateResult } from 'lit'
import { t } from '#frame/translate'

/** What a colour means: chosen, done, waiting, wrong or refused, leave, ended. */
export type Tone = 'primary' | 'success' | 'warning' | 'danger' | 'info' | 'secondary'

/** Where something stands, in a word and a colour. */
export const badge = (tone: Tone, text: string): TemplateResult =>
  html`<span class="badge bg-${tone}-subtle text-${tone}-emphasis">${t(text)}</span>`
