/*
 * Fetches the settings that role appraisal works with: the KRA configuration and the feedback
 * cycles of an assessment year, and the units of the user's roles. The getters are all wrapped in
 * keptIfAny and hand the service a reader, from which the exported types are derived, so a changed
 * field is changed in one place.
 */
import { keptIfAny } from '#server/keptIfAny'
import { count, id, inside, list, type Read, record, rowsWith, text } from '#server/read'
import { moment, serverDay } from '#server/readDates'
import { microService } from '#server/servers'

/**
 * Shared by the requests here; two of them spread it and add zeroIsNone, so a change to it reaches
 * all three.
 */
const asked = { quiet: true, fallback: 'Error while fetching data' }
const kraConfiguration = record({
  kraAssignmentStartDate: moment('YYYY-MM-DD'),
  kraAssignmentEndDate: moment('YYYY-MM-DD'),
  /** In days. */
  minimumCoolingPeriod: count,
})
export type KraConfiguration = Read<typeof kraConfiguration>

/** The first entry counts. */
export const getKRAConfiguration = keptIfAny((AssessmentYearId: number) =>
  microService.get('getKRAConfiguration', { AssessmentYearId }, list(kraConfiguration), asked),
)

/**
 * The rows lie one level down in the reply, under roleBaseAttribute, and attrUnitId is the field
 * that identifies a row.
 */
const userRoles = inside(
  'roleBaseAttribute',
  rowsWith('attrUnitId', record({ attrUnitId: text, attrUnitDescription: text })),
)

export const getUserRoleData = keptIfAny(() => {
  const query = { IsMaker: false, IsChecker: false, IsValidator: false }
  return microService.get('getUserRoleDataApi', query, userRoles, { ...asked, zeroIsNone: true })
})

const cycles = rowsWith('id', record({ id, startDate: serverDay, endDate: serverDay }))
export type FeedbackCycle = Read<typeof cycles>[number]

export const getFeedbackConfiguration = keptIfAny((AssessmentYearId: number) =>
  microService.get('getFeedbackConfiguration', { AssessmentYearId }, cycles, { ...asked, zeroIsNone: true }),
)
