/*
 * Holds what the user has entered for a transfer, resets the entries that depend on a changed
 * choice, and turns the finished form into faults or into the request that is posted. The reset
 * objects are partial drafts that the form's change handlers merge in, so that a choice never
 * outlives the one it was made within. Checking and sending both read Shown instead of the raw
 * draft, because there the rules are worked out and the untouched values are filled in. The two
 * must follow the same rules: a part that the form leaves out must neither raise a fault nor reach
 * the server.
 */
import { type Day, isDay } from '#base/days'
import type { Id } from '#server/read'
import { dayFault } from '#ui/dayFault'
import type { Faults } from '#ui/form'
import type { HolderEntry } from '../holderChoices'
import type { StagedSalary } from '../salary/positionCodeSalaryTransfer.popup'
import type { TargetPosition } from '../targets/targets.server'
import { type ChosenUnits, sentUnits } from '../units/chosenUnits'
import type { PositionAttribute, PositionUnit } from '../units/units.server'
import type { PositionTransferBounds } from './dates'
import type { PositionTransfer } from './transfer'
import type { PositionTransferRequest } from './transfer.server'
import type { Transferred } from './transferEmployee'

/** All that the user has entered for one transfer. What is undefined has not been touched. */
export interface PositionTransferDraft {
  /**
   * An empty string means that none is chosen yet; transferFaults then asks for this alone.
   */
  actionType: string
  reasonId: string
  letterId?: string
  effectiveDate?: Day
  endDate?: Day
  checklist: Id[]
  assignedType: string
  circle?: PositionUnit
  branch?: PositionUnit
  department?: PositionUnit
  target?: TargetPosition
  /** The target's attributes, where the choice has waited for them. */
  attrAndWorkIntraOrg?: PositionAttribute[]
  positionKind?: 'TempPosition' | 'NormalPosition'
  designation?: PositionUnit
  /**
   * With '2', approversSection also lists the approvers of the payroll organisation.
   */
  currentOrgVal?: '1' | '2'
  newUnits?: ChosenUnits
  isSalChecked: boolean
  salary?: StagedSalary
  skipLevelManager?: HolderEntry
  isDisclaimerTicked: boolean
}

export const emptyTransfer: PositionTransferDraft = {
  actionType: '',
  reasonId: '',
  checklist: [],
  assignedType: '',
  isSalChecked: false,
  isDisclaimerTicked: false,
}

// What goes when the thing that it depends on changes.

export const noTarget = {
  target: undefined,
  attrAndWorkIntraOrg: undefined,
  positionKind: undefined,
  designation: undefined,
  newUnits: undefined,
} satisfies Partial<PositionTransferDraft>

/**
 * The branch itself stays. A change of circle uses this too and empties the branch besides.
 */
export const underBranch = {
  ...noTarget,
  department: undefined,
} satisfies Partial<PositionTransferDraft>

/**
 * Reasons, letters and checklist ids come with one action type's details, so they mean nothing
 * under another. The circle, branch, department and target stay, which spares the user choosing
 * them again; transferRequest leaves them out where the new action type has no target. The keys
 * are written out as undefined because a merge keeps the old value of a key that is absent.
 */
export const underAction = {
  isSalChecked: false,
  salary: undefined,
  reasonId: '',
  letterId: undefined,
  checklist: [],
  attrAndWorkIntraOrg: undefined,
  newUnits: undefined,
} satisfies Partial<PositionTransferDraft>

/** The draft as the form shows it: with the rules that hold, and with the values that nobody has touched. */
export type Shown = NonNullable<PositionTransfer['shown']>

/** What is missing before targets can be listed. */
export const placeFaults = ({ assignedType, circle, branch, department, rules }: Shown) => ({
  assignedType: !assignedType && 'Please select the assigned position type.',
  circle: !circle && 'Please select a circle.',
  branch: !branch && 'Please select a branch.',
  department: rules.needsDepartment && !department && 'Please select a department.',
})

/**
 * The bounds are compared only once the entry is a real day; an empty or unfinished one gets the
 * plain request to enter it.
 */
const dateFault = (day: Day, bounds: PositionTransferBounds) =>
  isDay(day) ? dayFault(day, bounds) : 'Please enter the effective date.'

/**
 * A key with a falsy value is no fault, so each line reads as "the rule holds, and the value is
 * missing". For a deputation, an end date equal to the effective date passes, and an earlier or
 * missing one doesn't.
 */
export function transferFaults(shown: Shown): Faults<PositionTransferDraft> {
  const { rules, effectiveDate, endDate } = shown
  // The other rules hang on the action type, so their faults would mislead before it is chosen.
  if (!shown.actionType) return { actionType: 'Please select an action type.' }
  return {
    reasonId: rules.reasonField?.isRequired && !rules.reason && 'Please select a reason.',
    letterId:
      shown.hasLetters && rules.letterField.isRequired && !shown.letterId && 'Please select a letter.',
    effectiveDate: dateFault(effectiveDate, shown.bounds),
    endDate:
      rules.isDeputation &&
      (!isDay(endDate) || endDate < effectiveDate) &&
      'Please enter an end date that is not before the effective date.',
    files: rules.attachmentField.isRequired && !shown.files.length && 'Please attach a file.',
    ...(rules.needsTarget && {
      ...placeFaults(shown),
      target: !shown.target && 'Select Transfer Position Code.',
    }),
    designation: rules.depDes && !shown.designation && 'Please select a designation.',
    currentOrgVal: rules.payrollOrg && !shown.currentOrgVal && 'Please select the organisation.',
    salary: shown.isSalChecked && !shown.salary && 'Please save the revised salary, or clear this box.',
  }
}

/** Only what the form shows is sent. */
export function transferRequest(
  transferred: Transferred,
  shown: Shown,
  tempPosCode = '',
): PositionTransferRequest {
  const { rules } = shown
  // The draft can still hold a target from an earlier action type. The empty object makes all the
  // place fields below fall back to ''. A place may also be optional: where isWithAssignPos is 6,
  // hasTarget is true and needsTarget can be false, so what was chosen is sent but nothing is
  // demanded.
  const place: Partial<Shown> = rules.hasTarget ? shown : {}
  // The reason comes from the rules and not from the draft, since a single offered reason counts
  // as chosen though nobody has picked it.
  return {
    PositionCode: transferred.positionCode,
    EmployeeCode: transferred.employeeCode,
    ScreenType: transferred.screenType ?? '',
    ActionTypeID: shown.actionType,
    ReasonId: rules.reason?.id ?? '',
    LetterId: shown.letterId,
    EffectiveDate: shown.effectiveDate,
    EndDate: rules.isDeputation ? shown.endDate : '',
    Files: shown.files,
    Checklist: rules.hasChecklist ? shown.checklist : [],
    AssignPositionId: place.assignedType ?? '',
    CircleId: place.circle?.value ?? '',
    BranchId: place.branch?.value ?? '',
    DepartmentId: place.department?.value ?? '',
    ToPositionCode: place.target?.positionCode ?? '',
    PositionStatus: place.target?.positionStatus ?? '',
    PositionKind: place.positionKind ?? '',
    TempPosCode: tempPosCode,
    DeputationDesignationId: (rules.depDes && shown.designation?.value) || '',
    CurrentOrgVal: (rules.payrollOrg && shown.currentOrgVal) || '',
    Attributes: sentUnits(shown.newUnits, shown.attributes),
    StagingInitiationID: shown.salary?.stagingInitiationID ?? '',
    SkipLevelManager: shown.skipLevelManager?.value ?? '',
  }
}
