import { html, nothing, type TemplateResult, t } from '#frame/view'
import { badge } from '#ui/badge'

export interface ActivityRow {
  sign: TemplateResult
  /** Stands for a name that is missing. */
  kind: string
  /** The learner has done it: a tick takes the sign's place. */
  isDone?: boolean
  /** Stands before the arrow. */
  mark?: TemplateResult
  onOpen: () => unknown
}

export const restrictedRow = (name: string) => html`
  <div class="list-group-item lms_restrict_item">
    <span class="icon bg-secondary-subtle text-secondary-emphasis"><i class="bi bi-lock"></i></span>
    <span><b>${name}</b></span>
    ${badge('secondary', 'Restricted')}
  </div>`

const doneSign =
  () => html`<span class="icon bg-success-subtle text-success-emphasis" role="img" aria-label=${t('Done')}>
  <i class="bi bi-check-lg"></i>
</span>`

/** An activity in a `list-group`. A restricted one has no control. */
export function activityRow(
  activity: { name: string; isRestricted: boolean },
  { sign, kind, isDone, mark, onOpen }: ActivityRow,
) {
  const name = activity.name || t(kind)
  if (activity.isRestricted) return restrictedRow(name)
  return html`
    <button class="list-group-item list-group-item-action" type="button" @click=${onOpen}>
      ${isDone ? doneSign() : html`<span class="icon">${sign}</span>`}
      <span><b>${name}</b></span>
      ${mark ?? nothing}
      <i class="bi bi-chevron-right"></i>
    </button>`
}
