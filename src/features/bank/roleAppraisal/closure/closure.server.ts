/*
 * Reads and writes the closures of roles on the server. The lists give rows that share the fields
 * of Closable, and such a row is what the later calls need to fetch the scores, validate a grade,
 * save a closure or approve it. The reads differ in how they take a reply of code 0: the lists and
 * the discretionary scores treat it as nothing there, the KRA reads as an error. A save takes
 * three requests, whose order matters.
 */
import {
  asIs,
  count,
  list,
  map,
  number,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { serverDay } from '#server/readDates'
import { microService } from '#server/servers'
import { holder, inYear, pageOf, readOfYear, submitAppraisal, submitFailed } from '../appraisalService'
import { searchQuery } from '../filter/selectedFilter'
import { monthlyRow } from '../performance/monthlyScores'
import { chosenYear } from '../years'
import { type Closure, isMeasurable } from './rules'

/**
 * Spread into the rows of both lists, so a row of either can be passed on as a Closable. A field
 * removed here is missing from the requests built further down.
 */
const roleFields = {
  ...holder,
  cdsRole: text,
  cdsLevel: text,
  location: text,
  roleType: text,
  cdsRequestId: asIs,
  unitGroupAttrUnitId: asIs,
  roleAttrUnitId: asIs,
  employeeGroupUnitId: text,
  employeeSubGroupUnitId: text,
}
const closable = record(roleFields)
/** What the RepA's rows and the RevA's have alike. */
export type Closable = Read<typeof closable>

const closureRow = record({
  ...roleFields,
  startDate: serverDay,
  endDate: serverDay,
  isCloseRole: yes,
  shouldOpenRoleCloser: yes,
  isRecloseCloseRole: yes,
})
export type ClosureRow = Read<typeof closureRow>

/**
 * For the lists a reply of code 0 means that there are no rows, not that the request failed.
 */
const noneAtZero = { zeroIsNone: true }

export const getRoleCloserList = (searchText: string, page: number) =>
  readOfYear(
    'getRoleCloserList',
    { ...pageOf(page), ...searchQuery(searchText) },
    list(closureRow),
    noneAtZero,
  )

const repaRow = record({
  repaEmployeeCode: text,
  repaEmployeeName: text,
  measurablePendingCount: count,
  nonMeasurablePendingCount: count,
  totalPendingCount: count,
  totalClosedCount: count,
})

export const getRevaDashboard = (searchText: string, page: number) =>
  readOfYear('getRevaDashboard', { ...pageOf(page), ...searchQuery(searchText) }, list(repaRow), noneAtZero)

/**
 * Carries the shared role fields beside the RepA's results, so the closing sheet can open from
 * this row without another fetch of the role.
 */
const reviewedRole = record({
  ...roleFields,
  revaStatusDesc: text,
  /** The server has made these two ready to show. */
  startDate: text,
  endDate: text,
  repaName: text,
  repaNormalKraScore: number,
  repaEaseScore: number,
  repaDiscretionaryScore: count,
  repaGrading: text,
  repaRemark: text,
})
export type ReviewedRole = Read<typeof reviewedRole>

/**
 * The parameter's capitalised name becomes the key in the request, so renaming it would change
 * what the server receives.
 */
export const getRevaRoles = (RepaEmployeeCode: string, searchText: string, page: number) =>
  readOfYear(
    'getRevaRoles',
    { RepaEmployeeCode, ...pageOf(page), ...searchQuery(searchText) },
    record({ repaEmployeeName: text, roles: list(reviewedRole) }),
    noneAtZero,
  )

/**
 * An unscored KRA thus arrives with an empty score and its field starts blank, instead of showing
 * -1.
 */
const scoredKra = record({
  /** Goes back as a text. */
  id: text,
  kraDescription: text,
  uomTypeDesc: text,
  defaultWeightage: number,
  userWeightage: number,
  /** -1 stands for none. */
  repaScore: map(text, score => (Number(score) < 0 ? '' : score)),
})
export type ScoredKra = Read<typeof scoredKra>

const scoredKras = rowsWith('id', scoredKra)
/** Without the KRAs a role would be closed unscored. */
const kraData = { zeroIsNone: false, fallback: 'Error while fetching kra data' }

/**
 * The keys are spelled as the server expects them, unlike the row's own fields.
 */
const ofHolder = (role: Closable) => ({
  EmployeeCode: role.employeeCode,
  UnitGroupAttrUnitId: role.unitGroupAttrUnitId,
  RoleAttrUnitId: role.roleAttrUnitId,
})

/**
 * Read from the same reply as the KRAs. A measurable role keeps an empty KRA list beside its
 * months, so nothing in that list asks for a score.
 */
const monthly = record({ evaluationData: list(monthlyRow) })

/** The KRAs to score, or for a measurable role its monthly evaluation. */
export const getMeasurableAndNonMeasurableKraList = (role: Closable) =>
  readOfYear(
    'getMeasurableAndNonMeasurableKRA',
    {
      CDSRequestId: role.cdsRequestId ?? '',
      // False also for a budgetary role, which the server still answers with its months.
      IsMeasurable: role.roleType.toLowerCase() === 'measurable',
      ...ofHolder(role),
    },
    data => ({ kras: isMeasurable(role) ? [] : scoredKras(data), ...monthly(data) }),
    kraData,
  )

/**
 * The reply holds a list, of which the closing sheet takes the first entry.
 */
export const getAssignedEaseKRAList = (role: Closable) =>
  readOfYear('getAssignedEaseKRA', ofHolder(role), record({ mainEaseKra: scoredKras }), kraData)

const parameter = record({ parameterCode: text, parameterDescription: text, repaDecretinaryValue: number })
const discretionaryList = record({
  roleCloserDescretionaryKRA: rowsWith('parameterCode', parameter),
  gradingRemarkDetails: record({ repaGrading: text }),
})
export type DiscretionaryList = Read<typeof discretionaryList>

/**
 * Unlike for the KRAs, code 0 passes as no parameters, so a role without them can still be closed.
 * Other failures keep the fallback message.
 */
export const getDiscretionaryList = ({ cdsRequestId }: Closable) =>
  readOfYear('getDiscretionaryKRA', { CDSRequestId: cdsRequestId }, discretionaryList, {
    ...kraData,
    zeroIsNone: true,
  })

/** Gives the reply whatever its code: only 0 refuses the grade. */
export const gradingValidation = (role: Closable, CohortGrading: string) =>
  microService.get(
    'gradingValidation',
    {
      ...inYear(),
      EmployeeGroupUnitId: role.employeeGroupUnitId,
      EmployeeSubGroupUnitId: role.employeeSubGroupUnitId,
      CohortGrading,
    },
    reply(unread),
    { anyCode: true },
  )

export type RespondentType = 'REPA' | 'REVA'

/** Saves a closure in its three parts. Only the last closes the role, so the whole may be sent again after a failure. */
export async function saveClosure(role: Closable, respondentType: RespondentType, closure: Closure) {
  // The odd spelling is the key that goes into the request body, so it must stay as it is.
  const { employeeCode, cdsRequestId, roleAttrUnitId: roleAtrributeUnitId } = role
  const { ease, scores, parameters, grade, remark } = closure
  // The year is read once, before the first request, so a change of year while the parts are being
  // sent cannot split a closure over two years.
  const whose = { assessmentyearId: chosenYear(), employeeCode, respondentType, roleAtrributeUnitId }
  // Each part is awaited before the next is sent, so a failure stops the remaining ones.
  const savePart = (key: string, part: object) =>
    microService.post(key, { ...whose, ...part }, unread, { fallback: submitFailed })

  // An empty score becomes -1, the mark for none that scoredKra reads back as empty. The text "0"
  // is truthy and goes out as a real score. Without an ease KRA the id is empty and the score is
  // -1.
  await savePart('saveEaseKraScore', { kraRequestId: ease?.kra.id ?? '', scoreValue: ease?.score || -1 })
  // Parameters left open are dropped, so with two of four chosen two are sent. The code also fills
  // the description.
  await savePart('saveDiscretionaryKraScore', {
    cdsRequestId,
    discretionaryKraScore: parameters
      .filter(({ value }) => value)
      .map(({ parameterCode, value }) => ({
        parameterCode,
        parameterDescription: parameterCode,
        decretinaryValue: value,
      })),
  })
  // Must stay last: were it sent earlier, a failure in another part would leave a closed role with
  // scores missing.
  await submitAppraisal('saveRoleCloserKraScore', {
    ...whose,
    cdsRequestId,
    kraScores: scores.map(({ kra, score }) => ({ kraRequestId: kra.id, scoreValue: score })),
    grade,
    remark,
  })
}

/**
 * No scores are sent along, as the request id and the year are enough to name the closure that was
 * saved before.
 */
export const approveClosure = ({ cdsRequestId }: Closable) =>
  submitAppraisal('approveRoleCloser', { assessmentyearId: chosenYear(), cdsRequestId })
