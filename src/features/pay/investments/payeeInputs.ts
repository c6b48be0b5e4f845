/*
 * Holds the input settings shared by PAN fields and the three fields of a landlord; the caller's
 * bind ties each field to its data.
 */
import { html, t } from '#frame/view'
import { type Field, field } from '#ui/field'
import { capitals, inTurn, without } from '#ui/typing'
import type { Landlord } from './records'

/** How a PAN is typed, whoever it belongs to. */
export const panInput = {
  maxLength: 10,
  typing: inTurn(without(/\s/), capitals),
  // A getter, so the text is translated when the settings are read, not when the module loads.
  get note() {
    return t('Such as {example}', { example: 'ABCDE1234F' })
  },
} as const

export const landlordInputs = (bind: (name: keyof Landlord) => Omit<Field, 'label'>) => html`
  ${field({ label: t("Landlord's name"), ...bind('LandlordName') })}
  ${field({ label: t("Landlord's address"), type: 'textarea', ...bind('LandlordAddress') })}
  ${field({ label: t("Landlord's PAN"), ...panInput, ...bind('LandlordPan') })}`
