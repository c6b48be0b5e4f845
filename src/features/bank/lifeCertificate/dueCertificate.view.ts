/*
 * Fetches this year's certificates, reduces them to the latest of each beneficiary and shows a
 * button while one is due.
 */
import { html, nothing, t, View } from '#frame/view'
import { icon } from '#ui/icon'
import { coming, Fetched, failedLine } from '#ui/states'
import { canSubmit, latestOf, onHandedIn, statusName } from './certificates'
import { getCurrentLifeCertificates } from './lifeCertificate.server'

/** Reminds a pensioner of this year's life certificate as long as it can be given. */
export default class DueCertificate extends View<{ onOpen: () => void }> {
  private current = new Fetched(this, async () => latestOf(await getCurrentLifeCertificates()))

  override init() {
    // Handing one in loads the list again, so the reminder can go; the signal ends the listening.
    onHandedIn.listen(this.current.load, this.signal)
  }

  override render() {
    const { value, isLoading } = this.current
    if (!value) return isLoading ? coming : failedLine(this.current, t('Your life certificate did not load'))
    // Not started or rejected counts as due. With one approved and one rejected, the rejected one
    // is shown.
    const due = value.find(canSubmit)
    if (!due) return nothing
    return html`<div class="list-group mb-2">
      <button class="list-group-item list-group-item-action" @click=${this.options.onOpen}>
        <span class="icon">${icon('patch-check')}</span>
        <span><b>${t('Life certificate')}</b><small>${t('Due this year')}: ${t(statusName(due))}</small></span>
        <i class="bi bi-chevron-right"></i>
      </button>
    </div>`
  }
}
