/*
 * Small pieces for drawing a position, shared by several views: who holds it, the checklist's
 * texts and its attributes. A position counts as vacant when it has no holder code; a holder
 * without a name is shown by the code instead.
 */
import { dotted } from '#base/lines'
import { html, type TemplateResult, t } from '#frame/view'
import { facts } from '#ui/facts'
import { avatar, faceOf } from '#ui/person'
import type { Position } from './positions.server'
import type { PositionAttribute } from './units/units.server'

/** Who holds a position, for an `.item`. */
export const positionLine = (position: Position): TemplateResult => html`
  ${
    position.holderCode
      ? avatar(position.holderName, faceOf(position.holderCode, position.employeePhoto))
      : html`<span class="icon"><i class="bi bi-person-dash"></i></span>`
  }
  <span>
    <b>${position.holderCode ? position.holderName || position.holderCode : t('Vacant')}</b>
    <small>${dotted(position.description, position.positionCode)}</small>
  </span>`

/** Two of the checklist's names are for servers. */
export const checklistText = (name: string) =>
  ({ LeaveRelocation: t('Leave relocation'), ClaimRelocation: t('Claim relocation') })[name] ?? t(name)

/**
 * An attribute without a unit keeps its row and shows "-", so what is not set can be seen.
 */
export const attributeFacts = (attributes: PositionAttribute[]) =>
  facts(
    attributes.map(({ name, unit }) => [name, unit?.label]),
    { missing: '-', isInPairs: true },
  )
