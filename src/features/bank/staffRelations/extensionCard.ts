import { html, t } from '#frame/view'
import { caseFacts, dateText, inset, passage, statusLine } from './caseParts'
import { type ExtensionRequest, expiryAfter } from './extension'

/** Why, for how many days and until when more time was asked for or given. A day that was refused is struck through. */
export function periodFacts(
  label: string,
  reason: string,
  days: number | undefined,
  expiry: number | undefined,
  { isRefused = false, isCounted = false } = {},
) {
  const day = dateText(expiry)
  const start = isCounted && expiry && days ? dateText(expiryAfter(expiry, -days)) : ''
  const facts = {
    'Number of Days ': start
      ? html`${days}<small class="d-block fw-normal">${t('Counted from')} ${start}</small>`
      : days || '',
    'Expiry Date': isRefused ? html`<s>${day}</s>` : day,
  }
  return html`${passage(t(label), reason)} ${caseFacts(facts)}`
}

export const extensionCard = (request: ExtensionRequest, reasonLabel: string) =>
  inset(t('Extension request'), [
    statusLine(request.status),
    periodFacts(reasonLabel, request.extentionReason, request.numberOfDays, request.expairyDate, {
      isRefused: /rejected/i.test(request.status),
      // Its days begin with the case, not with this request.
      isCounted: true,
    }),
  ])
