/*
 * Asks the server for what a transfer needs and posts the finished request. Each answer goes
 * through a reader that gives it a checked shape, and the types that the form works with are
 * derived from these readers, so a changed field shows up at compile time. The holder's details
 * and the master data open the form; the details of an action type follow once one is chosen;
 * attributes and approvers depend on further choices. The post gives back a plain outcome of saved
 * or not, with the server's message.
 */
import {
  count,
  type Id,
  id,
  inside,
  list,
  map,
  named,
  number,
  type Read,
  record,
  reply,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone, quiet } from '#server/servers'
import type { TargetQuestion } from '../targets/targets.server'
import type { SentUnit } from '../units/chosenUnits'
import { attributes } from '../units/units.server'
import { transferApprovers } from './approverCard'
import type { TransferFile } from './files'
import type { Transferred } from './transferEmployee'

const date = day('YYYY-MM-DD')

const transferDetails = record({
  name: text,
  email: text,
  connumber: text,
  employeephoto: text,
  doj: date,
  lastEffDate: date,
  promotionLastEffDate: date,
  istransferinitiated: yes,
  /** Takes part in the form's rules, as the action type does. */
  isWithAssignPos: count,
  /** How many days ahead the effective date may lie. */
  noOfDaystoPriorEOD: count,
  /** How many days ago. */
  officeOrderDate: number,
})
export type TransferDetails = Read<typeof transferDetails>

/**
 * The answer is a list, and its last row counts; an empty list gives undefined. ScreenType is left
 * out of the question when it is empty, whereas the transfer request sends it as ''.
 */
export const getPositionCodeEmpTransferDeatils = ({ positionCode, screenType }: Transferred) =>
  microService.get(
    'getPositionCodeEmpTransferDeatils',
    { PositionCode: positionCode, ...(screenType && { ScreenType: screenType }) },
    map(list(transferDetails), rows => rows.at(-1)),
    quiet,
  )

const masterData = map(
  record({
    /** The kinds of assignment. */
    assignedPosDetails: named('transactionDetails', rowsWith('id', record({ id, typeDesc: text }))),
    /** How the company names the form's fields. */
    attributeDetails: list(record({ fieldCode: text, fieldDesc: text, isMandatory: yes })),
    actionTypes: named(
      'transferActionMaster',
      rowsWith('actionTypeID', record({ actionTypeID: id, actionTypeDes: text })),
    ),
    transferConfig: list(record({ keyName: text, keyvalue: text })),
    positionAttributes: attributes,
    pendingTransactions: rowsWith(
      'moduleCode',
      record({ moduleCode: text, transCountasSelf: count, transCountasManager: count }),
    ),
  }),
  ({ transferConfig, actionTypes, ...data }) => {
    // The settings come as rows of name and value. One that is absent reads as '', so without a
    // DisclaimerText the form shows no tick box and the submit button doesn't wait for one.
    const setting = (name: string) => transferConfig.find(({ keyName }) => keyName === name)?.keyvalue ?? ''
    // The raw settings are taken apart here and don't reach the form. The server's list of action
    // types can contain a row called "Select", which is dropped because the form's select brings
    // its own empty choice.
    return {
      ...data,
      actionTypes: actionTypes.filter(({ actionTypeDes }) => actionTypeDes !== 'Select'),
      noOfDaysForMinEffDate: count(setting('NoOfDaysForMinEffDate')),
      disclaimerText: setting('DisclaimerText'),
    }
  },
)
export type MasterData = Read<typeof masterData>

export const getTransferInitiateMasterData = (PositionCode: string) =>
  microService.get('getTransferInitiateMasterData', { PositionCode, Type: '' }, masterData, orNone)

/**
 * The two flags on a reason feed transferRules: isHighScale lets a deputation's reason ask for a
 * designation, and isPayrol lets it ask who pays. Three groups of approvers come along here; those
 * of the target depend on the place and are read by posCodeApprovers.
 */
const actionDetails = record({
  isFitment: yes,
  transferReason: rowsWith('id', record({ id, name: text, isHighScale: yes, isPayrol: yes })),
  letters: rowsWith('letterId', record({ letterId: id, letterName: text })),
  checklist: rowsWith('id', record({ id, checklistName: text })),
  presentApprovers: transferApprovers,
  payrollApprovers: transferApprovers,
  finalApprovers: transferApprovers,
})
export type ActionDetails = Read<typeof actionDetails>

export const getPositionCodeTrasferActionWiseDeatils = (PositionCode: string, ActionTypeID: string) =>
  microService.get(
    'getPositionCodeTrasferActionWiseDeatils',
    { PositionCode, ActionTypeID },
    actionDetails,
    orNone,
  )

/** Those who decide at the place that the holder goes to. */
export const posCodeApprovers = (
  question: Omit<TargetQuestion, 'AssignPositionId'> & { ToPositionCode: string },
) => microService.get('posCodeApprovers', question, transferApprovers, orNone)

/**
 * Promotion and deputation wrap their attributes alike, so both reads share this reader and the
 * form can treat their results as one kind.
 */
const employeeAttributes = inside('lstEmployeeAttributeDetails', attributes)

export const getPromotionEmpAttributeDetails = ({ employeeCode, positionCode }: Transferred) =>
  microService.get(
    'getPromotionEmpAttributeDetails',
    { Empcode: employeeCode, poscode: positionCode },
    employeeAttributes,
    orNone,
  )

/**
 * Asks by employee alone, where the read for a promotion also sends the position.
 */
export const getDeputationEmpAttributeDetails = ({ employeeCode }: Transferred) =>
  microService.get('getDeputationEmpAttributeDetails', { Empcode: employeeCode }, employeeAttributes, orNone)

/** What doesn't belong to the action type is empty. */
export interface PositionTransferRequest {
  /**
   * The position that the holder leaves; ToPositionCode further down is the one chosen as target.
   */
  PositionCode: string
  EmployeeCode: string
  ScreenType: string
  ActionTypeID: Id
  ReasonId: Id
  LetterId: Id
  EffectiveDate: string
  /**
   * An empty string unless the action type is a deputation.
   */
  EndDate: string
  Files: TransferFile[]
  Checklist: Id[]
  AssignPositionId: Id
  CircleId: Id
  BranchId: Id
  DepartmentId: Id
  ToPositionCode: string
  PositionStatus: string
  PositionKind: string
  /**
   * An empty string where no temporary code was read, by the default in transferRequest.
   */
  TempPosCode: string
  DeputationDesignationId: Id
  /** "1" the current organisation, "2" the payroll organisation. */
  CurrentOrgVal: string
  Attributes: SentUnit[]
  /**
   * Refers to the revised salary that was saved beforehand; the amount itself isn't part of this
   * request.
   */
  StagingInitiationID: Id
  SkipLevelManager: string
}

/** These also come with the code of a good answer. */
const refusals = ['Please enter all mandatory fields.', 'ValidationError']

/**
 * The code alone isn't enough: code 1 with the message "ValidationError" gives isSaved false, and
 * the popup then tells that message. With code 1 and another message the transfer counts as
 * accepted.
 */
const outcome = map(reply(unread), ({ code, message }) => ({
  isSaved: code === 1 && !refusals.includes(message),
  message,
}))

/**
 * The outcome judges the code itself, so answers with other codes must get through to it, or the
 * server's message would be lost to the popup. The limit is 30 seconds.
 */
export const submitPositionCodeTransfer = (request: PositionTransferRequest) =>
  microService.post('submitPositionCodeTransfer', request, outcome, { anyCode: true, timeout: 30_000 })
