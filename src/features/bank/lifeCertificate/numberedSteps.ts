/*
 * Draws a list numbered from 1 and translates the steps, which arrive untranslated.
 */
import { html, t } from '#frame/view'

export const numberedSteps = (steps: string[]) => html`
  <ol class="list-unstyled m-0">
    ${steps.map(
      (step, index) =>
        html`<li class="item px-0"><span class="icon">${index + 1}</span><span>${t(step)}</span></li>`,
    )}
  </ol>`
