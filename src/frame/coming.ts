import { html, type TemplateResult } from 'lit'

/** Stands where something may come or not: what is below it waits until that is known. */
export const coming: TemplateResult = html`<i class="coming" hidden></i>`
