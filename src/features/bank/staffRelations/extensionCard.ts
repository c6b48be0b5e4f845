import { html, t } from '#frame/view'
import { caseFacts, dateText, inset, passage, statusLine } from './caseParts'
import type { ExtensionRequest } from './extension'

/** Why, for how many days and until when more time was asked for or given. */
export const periodFacts = (
  label: string,
  reason: string,
  days: number | undefined,
  expiry: number | undefined,
) =>
  html`${passage(t(label), reason)} ${caseFacts({ 'Number of Days ': days || '', 'Expiry Date': dateText(expiry) })}`

export const extensionCard = (request: ExtensionRequest, reasonLabel: string) =>
  inset(t('Extension request'), [
    statusLine(request.status),
    periodFacts(reasonLabel, request.extentionReason, request.numberOfDays, request.expairyDate),
  ])
