import { isSameId } from '#server/read'
import type { ActionDetails, MasterData } from './transfer.server'

/** A rule holds for these action types, and for holders with these values of `isWithAssignPos`. */
const table = {
  isIntraOrg: [[1013], [1]],
  hasOwnReasonLabel: [
    [1011, 1012, 1013],
    [3, 2, 1],
  ],
  hasChecklist: [[3, 1004], []],
  isPromotion: [[4, 9, 1009, 1010, 1017], []],
  isDeputation: [[1004], []],
  /** A branch is enough to list the targets. */
  isBranchEnough: [
    [1015, 1016],
    [5, 6],
  ],
  needsNoTarget: [
    [13, 1014, 1018, 1019, 1020, 1021, 1022],
    [4, 6, 7, 8, 9, 10],
  ],
  hasFixedDate: [[], [10]],
  waitsForTargetDetails: [[1013], []],
} satisfies Record<string, [actionTypes: number[], isWithAssignPos: number[]]>

/** The reason that may bring a designation and a payroll organisation. */
const deputationReason = '1024'

interface Situation {
  actionType: string
  isWithAssignPos: number
  fields: MasterData['attributeDetails']
  /** Nothing while they are on their way. */
  reasons?: ActionDetails['transferReason']
  reasonId: string
}

/** Which parts the form has, what they are called, and which must be filled. */
export function transferRules({ actionType, isWithAssignPos, fields, reasons, reasonId }: Situation) {
  const holds = (rule: keyof typeof table) => {
    const [actionTypes, markers]: number[][] = table[rule]
    return actionTypes!.includes(Number(actionType)) || markers!.includes(isWithAssignPos)
  }
  const configured = (code: string, label: string, isUsuallyRequired = false) => {
    const field = fields.find(({ fieldCode }) => fieldCode === code)
    return { label: field?.fieldDesc || label, isRequired: field?.isMandatory ?? isUsuallyRequired }
  }
  const offered = holds('isIntraOrg') ? [] : reasons
  const reason = offered?.length === 1 ? offered[0] : offered?.find(({ id }) => isSameId(id, reasonId))
  const usualReason = { label: 'Reason for Action', isRequired: true }
  const reasonField = holds('hasOwnReasonLabel')
    ? configured('ReasonType', usualReason.label, true)
    : usualReason
  const attachment = configured('UploadAttachment', 'Attachment')
  return {
    actionField: configured('ActionType', 'Action Type'),
    reasonField: offered?.length === 0 ? undefined : reasonField,
    letterField: configured('ApplicableLetter', 'Letter'),
    attachmentField: { ...attachment, isRequired: attachment.isRequired && holds('isIntraOrg') },
    /** The one that is sent. */
    reason,
    depDes: isSameId(reason?.id, deputationReason) && reason?.isHighScale,
    payrollOrg: isSameId(reason?.id, deputationReason) && reason?.isPayrol,
    hasChecklist: holds('hasChecklist'),
    isPromotion: holds('isPromotion'),
    isDeputation: holds('isDeputation'),
    hasTarget: !holds('needsNoTarget') || holds('isBranchEnough'),
    needsTarget: !holds('needsNoTarget'),
    needsDepartment: !holds('isBranchEnough'),
    hasFixedDate: holds('hasFixedDate'),
    waitsForTargetDetails: holds('waitsForTargetDetails'),
  }
}
