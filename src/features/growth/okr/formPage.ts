import { returnTo } from '#frame/pages'
import { mayDiscard } from '#frame/popups'
import { type AnyView, html, type TemplateResult, t } from '#frame/view'
import { submitting } from '#ui/form'

interface FormPage {
  body: TemplateResult
  /** The main button's label. */
  action: string
  onSubmit: () => unknown
  onCancel: () => unknown
}

export const formButtons = (action: string, onCancel: () => unknown) => html`<div class="d-flex gap-2">
  <button class="btn btn-light flex-fill" type="button" @click=${onCancel}>${t('Cancel')}</button>
  <button class="btn btn-primary flex-fill">${action}</button>
</div>`

/** A page that is one form. */
export const formPage = ({ body, action, onSubmit, onCancel }: FormPage) => html`
  <form class="sheet-form" novalidate @submit=${submitting(onSubmit)}>
    <main class="app-main"><div class="card card-body form">${body}</div></main>
    <div class="app-actions">${formButtons(action, onCancel)}</div>
  </form>`

const left = new WeakSet<AnyView>()

/**
 * Leaves a form for the page that it belongs to, once; "back" doesn't lead to the form again. Gives whether it does: the
 * user may stay for what has been entered.
 */
export async function leaveFormFor(
  form: AnyView,
  address: 'okrDashboard' | 'okrObjectiveDetails' | 'okrMyTeamsLayout' | 'okrTeamMembers',
) {
  if (!(await mayDiscard(form)) || left.has(form) || form.signal.aborted) return false
  left.add(form)
  returnTo(address)
  return true
}
