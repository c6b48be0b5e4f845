import {
  type CompOffDate,
  getAgainstCompOff,
  getOptionalHolidayListMapping,
  getParallelLmsExecution,
  type LeaveApprover,
  type LeaveTypeDetails,
  leaveTypeChangeApi,
  type OptionalHoliday,
  updateSpecialLeaveDetails,
} from './leave.server'

/** All that the form has to know of a leave type. */
export interface LeaveRules extends LeaveTypeDetails {
  holidays: OptionalHoliday[]
  approvers: LeaveApprover[]
  /** The worked days to choose from, for a compensatory off. */
  compOffDates?: CompOffDate[]
}

export async function readRules(type: string, employee: string): Promise<LeaveRules> {
  const [details, holidays, approvers] = await Promise.all([
    leaveTypeChangeApi(Number(type), employee),
    getOptionalHolidayListMapping(Number(type)),
    getParallelLmsExecution(type, employee),
  ])
  const { isCompensatoryOff, specialLeaveDetails } = details.data ?? {}
  if (specialLeaveDetails) await updateSpecialLeaveDetails(specialLeaveDetails)
  return {
    ...details.data,
    holidays,
    approvers: approvers.data ?? [],
    compOffDates: isCompensatoryOff
      ? ((await getAgainstCompOff(Number(type), employee)).data ?? [])
      : undefined,
  }
}
