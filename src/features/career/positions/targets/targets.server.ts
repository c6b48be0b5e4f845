/*
 * Asks the server about the target of a transfer: the positions on offer, the unit attributes of
 * the target, and the position held in transit. For the last, the final row of the reply counts,
 * and no rows give an empty text.
 */
import { type Id, inside, known, list, map, type Read, record, rowsWith, text } from '#server/read'
import { type Asked, microService, orNone } from '#server/servers'
import { attributes } from '../units/units.server'

const targetPosition = record({
  positionCode: text,
  positionDescription: text,
  positionStatus: known('Vacant'),
  branch: text,
  department: text,
})
export type TargetPosition = Read<typeof targetPosition>

export interface TargetQuestion {
  /** The position that is left. */
  PositionCode: string
  ActionTypeID: Id
  AssignPositionId: Id
  CircleId?: Id
  BranchId?: Id
  DepartmentId?: Id
}

/**
 * What the caller asks is spread last and can overrule zeroIsNone. Passing it replaces orNone
 * altogether; the two are not merged.
 */
export const loadToPositionCode = (question: TargetQuestion, asked: Asked = orNone) =>
  microService.get('loadToPositionCode', question, rowsWith('positionCode', targetPosition), {
    zeroIsNone: true,
    ...asked,
  })

/**
 * The attributes lie under one key of the reply, which must match letter for letter. They go
 * through the same reader as the units.
 */
export const getPositionCodeTransferToPositionDetails = (
  PositionCode: string,
  ActionTypeID: Id,
  asked?: Asked,
) =>
  microService.get(
    'getPositionCodeTransferToPositionDetails',
    { PositionCode, ActionTypeID },
    inside('positionCodeDeatils', attributes),
    asked,
  )

/** The position on which somebody stands while in transit; '' where there is none. */
export const getInTransitTempPosition = (PositionCode: string, ActionId: Id) =>
  microService.get(
    'getInTransitTempPosition',
    { PositionCode, ActionId, AssignPositionId: 3 },
    map(list(record({ tempPosCode: text })), rows => rows.at(-1)?.tempPosCode ?? ''),
    orNone,
  )
