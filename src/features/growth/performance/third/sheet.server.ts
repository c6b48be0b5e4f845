import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import { change } from '#server/change'
import { somethingWrong } from '#server/errors'
import { both, count, first, type Id, id, list, map, type Read, record, text, yes } from '#server/read'
import { type Asked, microService, quiet } from '#server/servers'
import { container } from '../shared/container'
import { withCode } from '../shared/people'
import { pms } from '../shared/request'
import { type SheetRow, sheetConfig } from './openSheet'

export const noGoalData = 'Error in getting goals and perspective data. Code K100001'

/** Gives a micro-service's message. A refusal is told in a notice, in its own words unless given, and ends the operation. */
export const sendSheetChange = (key: string, body: object, refusal?: string, asked?: Asked) =>
  change(key, body, {
    tellRefusal: message => toastAlert(t(refusal || message || somethingWrong), 3000),
    ...asked,
  })

const more = record({ IsWrittenByManager: yes })
const row = both(container, more)

/** A cycle's sheets that wait for the user (2), or that they are done with (3). */
export const getListOfGoalsByAssmId = (AssessmentYearId: string, Status: 2 | 3) =>
  pms.get(
    'pmsV3getListOfGoalsByAssmId',
    me => ({ EmployeeId: me.EmployeeId, AssessmentYearId, Status }),
    list(row),
    quiet,
  )

export const getConfigData = ({ Type, APTemplateId, FrequencyCodeId, AssessmentYearId }: SheetRow) =>
  microService.get(
    'getConfigData',
    { Type, AptemplateId: APTemplateId, FrequencyCodeId, AssessmentYearId },
    first(sheetConfig),
  )

export const offeredUnits = list(record({ id: count, name: text }))

export const pmsV3GetUnitOfMeasureConfig = (Aptemplatid: Id) =>
  pms.get('pmsV3GetUnitOfMeasureConfig', { Aptemplatid }, offeredUnits, { quiet: true, fallback: noGoalData })

const actorRow = record({
  levelId: count,
  actorId: id,
  /** "s" the employee, "m" the manager, "mx" a matrix manager. */
  actorCode: map(text, code => code.toLowerCase()),
  employeeId: id,
  employeeCode: text,
  employeePhoto: text,
  employeeName: text,
  status: text,
})
const actor = withCode(actorRow, ({ employeeId, employeeCode }) => [employeeId, employeeCode])

/** Somebody in a sheet's workflow. */
export type Actor = Read<typeof actor>

type NamedSheet = Pick<SheetRow, 'APTemplateId' | 'GoalForWhom' | 'FrequencyCodeId' | 'Type'>

/** With `isFeedBack` it is the questionnaire's workflow, and the frequency is one of its periods. */
export const getBreadCrumbAppraisal = (
  { APTemplateId, GoalForWhom, FrequencyCodeId, Type }: NamedSheet,
  isFeedBack = false,
) =>
  microService.get(
    'getBreadCrumbAppraisal',
    {
      apTemplateId: APTemplateId,
      employeeId: GoalForWhom,
      frequencyId: FrequencyCodeId,
      isFeedBack,
      type: Type,
    },
    list(actor),
    { quiet: true, anyCode: true },
  )

/** Who takes part in a sheet's goal setting (1) or in its evaluation (3). */
export const callServiceStandardStatusWorkFlow = (sheet: SheetRow, Type: 1 | 3) =>
  pms.get(
    'pmsV3StandardStatusFlow',
    me => ({
      EmployeeId: sheet.GoalForWhom,
      Type,
      APTemplateId: sheet.APTemplateId,
      SubscriptionId: me.SignUpId,
      FrequencyCodeId: sheet.FrequencyCodeId,
      LevelId: sheet.LevelId,
    }),
    list(actor),
    { quiet: true, fallback: noGoalData },
  )

const launch = record({ IsProcess: yes, Message: text })
export type Launch = Read<typeof launch>

/** Whether the company has opened the phase that the sheet is in. */
export const getLaunchProcessPhaseWiseService = (sheet: SheetRow) =>
  pms.get(
    'pmsV3GetLaunchProcessPhaseWise',
    {
      Type: sheet.Type,
      FrequencyCodeId: sheet.FrequencyCodeId,
      AptemplateId: sheet.APTemplateId,
      AssessmentYearId: sheet.AssessmentYearId,
      EmployeeId: sheet.GoalForWhom,
    },
    launch,
    { quiet: true, isDone: Boolean },
  )
