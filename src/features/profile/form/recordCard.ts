import { sessionVars } from '#base/vars'
import { html, nothing, t } from '#frame/view'
import { submitting } from '#ui/form'
import { pendingNotice } from '../notice'
import type { ProfileStoredRecord } from './fields'
import type { ProfileForm } from './profileForm'

interface Reading {
  name: string
  record?: ProfileStoredRecord
  /** None where the record can't be changed. */
  onEdit?: () => void
  /** Edit has to wait. */
  isBusy?: boolean
}

/** A record to read, with its way into edit or the reason why there is none. */
export function readingCard(form: ProfileForm, { name, record, onEdit, isBusy }: Reading) {
  const mayChange = !sessionVars.viewProfile
  return html`
    <section class="card card-body form profile-record" aria-label=${name}>
      ${mayChange && record?.isPending ? pendingNotice() : nothing} ${form.read(record)}
      ${
        mayChange && onEdit && !record?.isPending
          ? html`<button class="btn btn-light" aria-label="${t('Edit')}: ${name}" ?disabled=${isBusy} @click=${onEdit}>
              <i class="bi bi-pencil"></i>${t('Edit')}
            </button>`
          : nothing
      }
    </section>`
}

interface Editing {
  name: string
  saveLabel: string
  /** To save has to wait. */
  isBusy?: boolean
  onSave: () => unknown
  onCancel: () => unknown
  onDelete?: () => unknown
}

/** The record that is in edit. However long it is, its buttons stand under the thumb. */
export const editingCard = (
  form: ProfileForm,
  { name, saveLabel, isBusy, onSave, onCancel, onDelete }: Editing,
) => html`
  <form class="card card-body form" aria-label=${name} novalidate @submit=${submitting(onSave)}>
    ${form.show()}
    <div class="app-actions d-flex gap-2">
      ${
        onDelete
          ? html`<button class="btn btn-danger flex-fill" type="button" ?disabled=${isBusy} @click=${onDelete}>${t('Delete')}</button>`
          : nothing
      }
      <button class="btn btn-light flex-fill" type="button" @click=${onCancel}>${t('Cancel')}</button>
      <button class="btn btn-primary flex-fill" ?disabled=${isBusy || !form.maySave}>${saveLabel}</button>
    </div>
  </form>`
