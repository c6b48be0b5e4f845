import { list, named, type Read, record, rowsWith, text, yes } from '#server/read'
import { day } from '#server/readDates'
import { microService, orNone } from '#server/servers'

export const getLeaveYears = () =>
  microService.get('get_leave_years', undefined, list(record({ displayYear: text })), {
    ...orNone,
    timeout: 30_000,
  })

const holidays = rowsWith(
  'holidayDate',
  record({
    holidayDate: day('DD/MM/YYYY'),
    /** By the second name in the optional holidays of a leave. */
    holidayName: named(['holidayName', 'holidayDsecription'], text),
    isOptional: yes,
  }),
)
export type Holiday = Read<typeof holidays>[number]

/** The holidays of a year, or those of a group of employees. */
export const getHolidayList = (chosen: { year: string } | { attribute: string }) =>
  microService.get('getHolidayList', chosen, holidays, orNone)

export const getHolidayAttributes = () =>
  microService.get(
    'getHolidayAttributes',
    undefined,
    list(record({ value: text, html: text, isOwn: yes })),
    orNone,
  )
