/*
 * Builds the markup that the enrolment's screens share: the policy's title as a heading, and a
 * titled card around a group of fields.
 */
import { html, type TemplateResult, t } from '#frame/view'
import { section } from '#ui/section'
import { policyTitle } from '../policyCodes'

export const policyHeading = (code: string) => html`<h2 class="h1 mb-2">${policyTitle(code)}</h2>`

/** Fields on a card under a heading. */
export const fieldGroup = (title: string, fields: TemplateResult) =>
  section({ title: t(title) }, html`<div class="card card-body"><div class="form">${fields}</div></div>`)
