import { type Day, isDay } from '#base/days'
import { type Id, isSameId } from '#server/read'
import { dayFault } from '#ui/dayFault'
import type { Changeable, FittingUnits, InfoAndAttrs } from './transferRequests.server'

interface TransferRequestDraft {
  actionId: string
  initiatedId: string
  effectiveDate: Day
  letterId: string
  reason: string
  /** The new units' ids, by the id of their attribute type. */
  units: Record<string, string>
}

export const emptyTransferRequest: TransferRequestDraft = {
  actionId: '',
  initiatedId: '',
  effectiveDate: '',
  letterId: '',
  reason: '',
  units: {},
}

/** Leaves only what goes with the chosen units. All stay where nobody knows. */
export const fittingOnly = (types: Changeable[], fitting: FittingUnits = []) =>
  types.map(type => {
    const units = fitting.find(({ typeId }) => isSameId(typeId, type.attributeTypeId))?.units ?? []
    const fits = (id: Id) => units.some(({ value }) => isSameId(value, id))
    const others = type.others.filter(({ value }) => fits(value))
    return others.length || fits(type.currentUnitId) ? { ...type, others } : type
  })

/** What was chosen under another action, and isn't offered now, doesn't count. */
export const unitChanges = ({ units }: TransferRequestDraft, offered: Changeable[]) =>
  offered.flatMap(({ attributeTypeId: attributeTypeID, others }) => {
    const chosen = units[attributeTypeID]
    const unit = chosen && others.find(({ value }) => isSameId(value, chosen))
    return unit ? { attributeTypeID, attributeTypeUnitID: unit.value } : []
  })

type Bounds = Pick<InfoAndAttrs, 'minDate' | 'maxDate'>

const dateFault = (day: Day, { minDate: min, maxDate: max }: Bounds) =>
  isDay(day) ? dayFault(day, { min, max }) : 'Please enter the effective date.'

/** The attributes and the reason are asked for only once the form shows them. */
export function transferDraftFaults(draft: TransferRequestDraft, offered: Changeable[], bounds: Bounds) {
  const isChosen = !!draft.actionId && !!draft.initiatedId
  return {
    actionId: !draft.actionId && 'Please select an action.',
    initiatedId: !draft.initiatedId && 'Please select who initiated the transfer.',
    effectiveDate: dateFault(draft.effectiveDate, bounds),
    units:
      isChosen &&
      offered.length &&
      !unitChanges(draft, offered).length &&
      'Please change at least one attribute.',
    reason: isChosen && !draft.reason.trim() && 'Please enter a reason.',
  }
}
