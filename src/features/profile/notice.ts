import { tell } from '#frame/popups'
import { html, t } from '#frame/view'

/** A button that explains what stands beside it. */
export const tooltip = (about: string, text: string) => html`
  <button
    class="btn btn-icon"
    type="button"
    aria-label="${t('About')} ${about}"
    @click=${() => tell(text, 'Tooltip')}
  >
    <i class="bi bi-info-circle"></i>
  </button>`

const onapprovePendingTooltip =
  '(Cannot modify records as previously modified details are pending for approval.)'

/** Stands with a record whose change waits for its approver. */
export const pendingNotice = () => html`
  <div class="box bg-warning-subtle text-warning-emphasis pe-1">
    <i class="bi bi-hourglass-split"></i>
    <span class="flex-fill">${t('Pending for approval')}</span>
    ${tooltip(t('the pending change'), onapprovePendingTooltip)}
  </div>`
