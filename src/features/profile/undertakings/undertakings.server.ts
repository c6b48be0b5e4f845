import { day, map, type Read, record, rowsWith, text, unread, yes } from '#server/read'
import { microService } from '#server/servers'
import { getEmployeeCode } from '#session/identity'
import { orNone } from '../profile.server'

const undertaking = map(
  record({
    undertakingMasterId: text,
    title: text,
    description: text,
    agreedOn: day('DD/MM/YYYY'),
    isAgreed: yes,
  }),
  read => ({ ...read, isAgreed: read.isAgreed || !!read.agreedOn }),
)
export type Undertaking = Read<typeof undertaking>

/** The undertakings of a tab. */
export const getUndertakingDetails = (tabId: number) =>
  microService.get(
    'getUndertakingDetails',
    { employeeCode: getEmployeeCode(), tabId },
    rowsWith('undertakingMasterId', undertaking),
    orNone,
  )

export const agreeUndertaking = (undertakingMasterId: string) =>
  microService.post('agreeUndertaking', { employeeCode: getEmployeeCode(), undertakingMasterId }, unread)
