import { getEmployeeCode } from '#base/identity'
import {
  type Id,
  id,
  list,
  map,
  optional,
  type Read,
  record,
  rowsWith,
  text,
  unread,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { needed } from '#server/reason'
import { harmless, microService, orNone } from '#server/servers'

/** The keys of the requests that read and save a declaration. */
const endPoints = record({ read: text, save: text })
export type EndPoints = Read<typeof endPoints>

const undertaking = map(
  record({
    undertakingMasterId: id,
    title: text,
    description: text,
    agreedOn: day('DD/MM/YYYY'),
    isAgreed: yes,
    /** Only of the declaration of dependants. */
    endPoints: optional(endPoints),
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

export const agreeUndertaking = (undertakingMasterId: Id) =>
  microService.post('agreeUndertaking', { employeeCode: getEmployeeCode(), undertakingMasterId }, unread, {
    ...harmless,
  })

const dependant = record({ name: text, relationship: text, dateOfBirth: day('DD/MM/YYYY') })
export type UndertakingDependant = Read<typeof dependant>

/** Nobody may be missing from what the employee declares: a dependant whose name doesn't come counts, too. */
export const getDependants = ({ read }: EndPoints, undertakingMasterId: Id) =>
  microService.get(read, { employeeCode: getEmployeeCode(), undertakingMasterId }, list(dependant), needed)

export const saveDependantsDeclaration = ({ save }: EndPoints, undertakingMasterId: Id) =>
  microService.post(save, { employeeCode: getEmployeeCode(), undertakingMasterId }, unread, harmless)
