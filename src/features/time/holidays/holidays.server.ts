import { microService } from '#server/servers'

export interface Holiday {
  /** YYYY-MM-DD */
  holidayDate: string
  holidayName: string
  isOptional: boolean
}

export const getLeaveYears = () =>
  microService.get<{ displayYear: string }[]>('get_leave_years', undefined, { quiet: true })

/** The holidays of a year, or those of a group of employees. */
export const getHolidayList = (chosen: { year?: string; attribute?: string }) =>
  microService.get<Holiday[]>('getHolidayList', chosen, { quiet: true })

export const getHolidayAttributes = () =>
  microService.get<{ value: string; html: string; isOwn: boolean }[]>('getHolidayAttributes', undefined, {
    quiet: true,
  })
