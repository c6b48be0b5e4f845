/*
 * Builds an icon-only button for a table row, labelled with the translated deed and the person's
 * name so that rows can be told apart.
 */
import { html, t } from '#frame/view'
import { icon } from '#ui/icon'

const signs = { View: icon('eye'), Edit: icon('pencil'), Delete: icon('trash') }

/** Does something with the person in a row. */
export const rowButton = (
  deed: keyof typeof signs,
  name: string,
  onClick: () => unknown,
  isDisabled = false,
) =>
  html`<button class="btn btn-icon" type="button" data-word=${t(deed)} aria-label="${t(deed)} ${name}" ?disabled=${isDisabled} @click=${onClick}>
    ${signs[deed]}
  </button>`
