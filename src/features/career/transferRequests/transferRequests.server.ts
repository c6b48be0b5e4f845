/*
 * Asks the core service for everything that the transfer and replacement screens need, and
 * describes how each answer is read. The readers map the server's table and column names to the
 * names used on the screens, and the exported types derive from them, so a changed reader changes
 * the types as well. Most calls go through `post`, which adds the login fields. A transfer is
 * asked for in steps: the employee's info, then the approver and attributes for a question, then
 * the units that fit, the upload and the saving.
 */
import type { Day } from '#base/days'
import { getEmployeeCode, loginFields } from '#base/identity'
import { firstTable } from '#features/approvals/approvals.server'
import {
  getCouplingAttributeUnitDetails,
  getCouplingMasterDetails,
  typeIdOf,
} from '#features/career/positions/units/units.server'
import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { formWith } from '#server/formWith'
import {
  first,
  type Id,
  id,
  isSameId,
  json,
  list,
  map,
  messageOf,
  named,
  number,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { type Asked, coreService, harmless, orNone, quiet, type Request, seenBy } from '#server/servers'

/**
 * The login fields are spread last, so they win over a field of the same name in the body.
 */
const post: Request<object> = (key, body, reader, asked) =>
  coreService.post(key, { ...body, ...loginFields() }, reader, asked)

const personFields = {
  name: named('Employee', text),
  employeeCode: text,
  designation: named('Designation', text),
  employeePhoto: named('EmployeePhoto', text),
}
const person = record(personFields)
export type Person = Read<typeof person>

export const getTransferReportees = () =>
  post(
    'getTransferReportees',
    { EmployeeCode: getEmployeeCode() },
    record({ reporteesData: named('Table1', list(person)), transferAccess: yes }),
    orNone,
  )

const attribute = record({ name: named('ATTRIBUTETYPE', text), value: named('ATTRIBUTEUNITTYPE', text) })
export type TransferRequestAttribute = Read<typeof attribute>

/**
 * `DO` is JSON within the answer, and its `Response` is a list of lists, of which the first is
 * used.
 */
const dataView = record({ DO: json(record({ Response: list(list(attribute)) })) })

/**
 * `EMPLOYEECODE` is whose attributes are wanted, `EmployeeCode` is the user. `asked` is spread
 * last, so a caller can add a signal or override `anyCode`. No list in the answer gives an empty
 * array.
 */
export const getDataViewType = (EMPLOYEECODE: string, asked?: Asked) =>
  coreService.post(
    'getDataViewType',
    { EMPLOYEECODE, EmpType: '', EmployeeCode: getEmployeeCode(), ...loginFields(), Type: 'Attributes' },
    map(dataView, ({ DO }) => DO.Response[0] ?? []),
    { anyCode: true, ...asked },
  )

/** One without a name shows its id. */
const choices = (idName: string, name: string) =>
  rowsWith('value', record({ value: named(idName, id), label: named([name, 'Description', idName], text) }))

const date = day('DD/MM/YYYY')

const infoAndAttrs = record({
  /** The bounds of the effective date. */
  minDate: date,
  maxDate: date,
  /** A request for the employee is under way. */
  inTrans: yes,
  attributes: named('Table1', list(attribute)),
  actions: named('Table2', choices('ActionId', 'ActionName')),
  initiators: named('Table3', choices('InitiatedId', 'InitiatedBy')),
})
export type InfoAndAttrs = Read<typeof infoAndAttrs>

export const getEmployeeInfoAndAttrs = (EmployeeCode: string) =>
  post('getEmployeeInfoAndAttrs', { EmployeeCode }, infoAndAttrs)

export const getSubEmployee = (EmployeeCode: string) =>
  post('getSubEmployee', { EmployeeCode }, firstTable(list(person)), orNone)

/** What the approver and the attributes depend on. */
export interface TransferRequestQuestion {
  ActionId: Id
  EmpCode: string
  InitiatedId: Id
}

/**
 * The employee to be transferred goes under both names here, unlike in `getTransferReportees`,
 * where `EmployeeCode` is the user's own.
 */
export const getTransferApprover = ({ ActionId, EmpCode, InitiatedId }: TransferRequestQuestion) =>
  post(
    'getTransferApprover',
    { ActionId, EmpCode, EmployeeCode: EmpCode, InitiatedId },
    record({
      approvers: named('Table1', rowsWith('name', person)),
      letters: named('Table2', choices('LetterId', 'LetterName')),
    }),
    quiet,
  )

const attributeType = record({
  attributeTypeId: id,
  attributeType: text,
  currentUnitId: id,
  currentUnit: text,
})
/**
 * The units of all types come in one table. `changeable` sorts them by `attributeTypeId` and
 * leaves out the current one: for type 2 with current unit 7, units 7, 8 and 9 become the choices
 * 8 and 9.
 */
const unit = record({ attributeTypeId: id, value: named('UnitId', id), label: named('Unit', text) })

/** The attributes that an action may change, each with the units that it could get. */
const changeable = map(
  record({ Table1: rowsWith('attributeTypeId', attributeType), Table2: rowsWith('value', unit) }),
  ({ Table1: types, Table2: units }) =>
    types.map(type => ({
      ...type,
      others: units.filter(
        one =>
          isSameId(one.attributeTypeId, type.attributeTypeId) && !isSameId(one.value, type.currentUnitId),
      ),
    })),
)
/**
 * `others` never holds the current unit, so keeping that one means choosing nothing.
 */
export type Changeable = Read<typeof changeable>[number]

export const getArrributeWithUnitType = ({ ActionId, EmpCode, InitiatedId }: TransferRequestQuestion) =>
  post(
    'getArrributeWithUnitType',
    { ActionId, ActionTypeId: ActionId, EmpCode, EmployeeCode: EmpCode, InitiatedId },
    changeable,
    quiet,
  )

/** What goes with the chosen units, such as the branches of a circle, by the type that it belongs to. */
export async function getFittingUnits(units: Record<string, string>) {
  // The pair of branch and circle is added to the couplings from the server, so the ids of both
  // types are needed along with them.
  const [child, parent, coupled] = await Promise.all([
    typeIdOf('branch'),
    typeIdOf('circle'),
    getCouplingMasterDetails(),
  ])
  // A pair counts only if a unit is chosen for its parent. With units { 5: '12', 6: '' }, the
  // children of type 5 are read for unit 12 and those of type 6 are skipped. `fittingOnly` takes
  // the first entry for a type, so a coupling from the server goes before the added pair. One
  // failed read fails the whole.
  return Promise.all(
    [...coupled, { child, parent }]
      .filter(({ parent }) => units[parent])
      .map(async ({ child, parent }) => ({
        typeId: child,
        units: await getCouplingAttributeUnitDetails(child, units[parent]),
      })),
  )
}
export type FittingUnits = Awaited<ReturnType<typeof getFittingUnits>>

const storedFile = record({ FileName: text, StoredName: text })

/** Ends the operation where a file has not arrived: the request would go without it. */
export async function uploadTransferFiles(files: File[]) {
  // Numbered keys, file0, file1 and so on, keep two files of the same name apart.
  const numbered = Object.fromEntries(files.map((file, index) => [`file${index}`, file]))
  const stored = firstTable(rowsWith('StoredName', storedFile))
  const arrived = await coreService.post(
    'uploadTransferFiles',
    formWith({ ...numbered, ...loginFields() }),
    stored,
    harmless,
  )
  // With 3 files sent and 2 rows back, one is missing: the user is told, and the throw keeps the
  // caller from saving.
  if (arrived.length >= files.length) return arrived
  await ajaxErrorCall(refused('The document could not be uploaded.'))
  throw aborted()
}

export interface TransferRequest extends TransferRequestQuestion {
  EffectiveDate: Day
  LetterId: Id
  Reason: string
  /**
   * Just the attributes that change, as `unitChanges` gives them; the others are not mentioned.
   */
  Attributes: { attributeTypeID: Id; attributeTypeUnitID: Id }[]
  /**
   * The rows that the upload answered with, or an empty list where no file was chosen.
   */
  Files: Read<typeof storedFile>[]
}

/**
 * The check reads the employee's info once more and takes a transfer in progress as the sign that
 * this request was recorded.
 */
export const saveTransferRequest = (request: TransferRequest) =>
  post(
    'saveTransferRequest',
    request,
    messageOf,
    // Nobody asks for one while another is under way. The screen has words of its own.
    seenBy(
      async () => (await getEmployeeInfoAndAttrs(request.EmpCode)).inTrans,
      () => '',
    ),
  )

/**
 * `hasTeam` may be missing, which the popup treats differently from false: such a person can still
 * be chosen as the manager.
 */
const employee = record({ ...personFields, hasTeam: named('HasTeam', optional(yes)) })

export const getEmployeesForReplacement = () =>
  post(
    'getEmployeesForReplacement',
    { EmployeeCode: getEmployeeCode() },
    firstTable(rowsWith('employeeCode', employee)),
    orNone,
  )

export interface Replacement {
  /** The manager who is replaced. */
  EmpCode: string
  /** Who steps in. */
  EmployeeCode: string
}

/**
 * The two flags decide whether the popup lets the replacement be saved; the manager and the team
 * are there to be shown.
 */
const replaceDetails = record({
  manager: named('Table1', first(person)),
  team: named('Table2', list(person)),
  quickReplaceManagerFreeze: yes,
  allowToReplaceWithExistingManager: yes,
})
export type ReplaceDetails = Read<typeof replaceDetails>

export const getManagerReplaceDetails = (replacement: Replacement) =>
  post('getManagerReplaceDetails', replacement, replaceDetails, quiet)

export const getPendingTransactionCount = (EmpCode: string) =>
  post(
    'getPendingTransactionCount',
    { EmpCode },
    firstTable(list(record({ moduleName: text, pendingCount: number }))),
    orNone,
  )

/**
 * Gives the server's message, which may be empty; the popup then uses its own words.
 */
export const quickReplaceManager = (replacement: Replacement) =>
  post('quickReplaceManager', replacement, messageOf)
