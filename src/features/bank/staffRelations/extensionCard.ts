import { html, t } from '#frame/view'
import { caseFacts, dateText, inset, passage, statusLine } from './caseParts'
import type { ExtensionRequest } from './extension'

/** Why, for how many days and until when more time was asked for or given. A day that was refused is struck through. */
export function periodFacts(
  label: string,
  reason: string,
  days: number | undefined,
  expiry: number | undefined,
  { isRefused = false } = {},
) {
  const day = dateText(expiry)
  const facts = { 'Number of Days ': days || '', 'Expiry Date': isRefused ? html`<s>${day}</s>` : day }
  return html`${passage(t(label), reason)} ${caseFacts(facts)}`
}

export const extensionCard = (request: ExtensionRequest, reasonLabel: string) =>
  inset(t('Extension request'), [
    statusLine(request.status),
    periodFacts(reasonLabel, request.extentionReason, request.numberOfDays, request.expairyDate, {
      isRefused: /rejected/i.test(request.status),
    }),
  ])
