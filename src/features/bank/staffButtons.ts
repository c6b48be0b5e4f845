import { confirm } from '#frame/popups'
import { html, type TemplateResult, t } from '#frame/view'

const looks = { main: 'btn-primary', other: 'btn-light', danger: 'btn-danger' }

export const button = (
  label: string,
  run: () => unknown,
  kind: keyof typeof looks = 'other',
  { isDisabled = false } = {},
) =>
  html`<button class="btn ${looks[kind]} flex-fill px-3" type="button" ?disabled=${isDisabled} @click=${() => run()}>
    ${t(label)}
  </button>`

/** The main button of a sheet that is a form. */
export const submitButton = (label: string, { isDisabled = false } = {}) =>
  html`<button class="btn btn-primary flex-fill px-3" type="submit" ?disabled=${isDisabled}>${t(label)}</button>`

/** Those of the buttons that are on offer, side by side; nothing where none is. */
export function buttonRow(...buttons: (TemplateResult | false | undefined)[]) {
  const offered = buttons.filter(Boolean)
  return offered.length ? html`<div class="d-flex flex-wrap gap-2">${offered}</div>` : undefined
}

/**
 * Asks before a button does its work. With a `verb`, that names the button that agrees; `about` says which of a list's
 * rows is meant.
 */
export const isConfirmed = async (question: string, verb?: string, { isDanger = false, about = '' } = {}) =>
  !!(await confirm({
    title: t('Confirmation'),
    message: [t(question), about].filter(Boolean).join('\n'),
    btnText: verb && t(verb),
    isDanger,
  }))
