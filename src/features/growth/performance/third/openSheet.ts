import { sessionVars } from '#base/vars'
import type { Address } from '#frame/pages'
import type { AnyView } from '#frame/view'
import { count, type Read, record, yes } from '#server/read'
import { type Container, containerTypes, isReadOnly, keepStepOfNow } from '../shared/container'

export const sheetConfig = record({
  isMultiManagerRequired: yes,
  isBasicPerspective: yes,
  isTotalGoalSheetRestrictionRequired: yes,
  goalSheetMinGoal: count,
  goalSheetMaxGoal: count,
})
export type SheetConfig = Read<typeof sheetConfig>

/** A line of the pending or the completed list. */
export type SheetRow = Container & {
  /** Its owner has to accept it, or to send it back. */
  IsWrittenByManager: boolean
}

/** The row that was chosen last, with its template's configuration. Each opening makes a new record. */
export type OpenSheet = SheetRow & { config: SheetConfig | undefined }

export const isMatrix = ({ config }: Pick<OpenSheet, 'config'>) => !!config?.isMultiManagerRequired

/** Tells the sheet, its step and its cycle from all others. */
export const segmentsOf = (sheet: SheetRow) =>
  `${sheet.APTemplateId}/${sheet.FrequencyCodeId}/${sheet.GoalForWhom}/${sheet.GoalContainerId}/${sheet.RespondentId}/${sheet.LevelId}` as const

/** The page of a sheet; none for a step that the app doesn't know. */
export function sheetAddress(sheet: OpenSheet): Address | undefined {
  const approval = isMatrix(sheet) ? 'pmsV4MatrixAprRejGoalLayout' : 'pmsV3AprRejGoalList'
  switch (sheet.Type) {
    case containerTypes.setting:
      if (sheet.IsWrittenByManager) return approval
      return `${isMatrix(sheet) ? 'pmsV4MatrixAddEditGoals' : 'pmsV3AddEditGoals'}/${segmentsOf(sheet)}`
    case containerTypes.approval:
      return approval
    case containerTypes.evaluation:
      if (isMatrix(sheet)) return 'pmsV4MatrixGoalEvaluationLayout'
      return sheet.config ? 'pmsV4GoalEvaluationLayout' : 'pmsV3GoalEvaluationLayout'
    case containerTypes.competencies:
      return isReadOnly(sheet) ? 'pmsV3CompEvalViewMode' : 'pmsV3CompetencyEvaluation'
  }
}

/** Whether the address on show is the sheet's own, and not an earlier sheet's from the history. */
export const isAtAddress = (sheet: OpenSheet) => location.hash === `#${sheetAddress(sheet)}`

/** The open sheet, for a page that works on it, where it fits there. */
export function openedSheet(host: AnyView, fits: (sheet: OpenSheet) => unknown = () => true) {
  const open = sessionVars.selectGoalFrmDashbrd
  if (!open || !('config' in open) || !fits(open as OpenSheet)) return undefined
  keepStepOfNow(host, open)
  return open as OpenSheet
}
