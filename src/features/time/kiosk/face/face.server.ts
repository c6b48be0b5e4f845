import { mayBeDone } from '#server/errors'
import { formWith } from '#server/formWith'
import { count, list, number, type Read, record, reply, text, unread, yes } from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService, orNone, quiet } from '#server/servers'

/** Whom the server recognised, and whether the attendance was marked: then its code is 1. */
const recognised = record({
  empCode: text,
  /** As the screen shows the person. */
  empName: text,
  /** As the person is spoken to; "unknown" for a face that nobody has. */
  name: text,
})
export type Recognised = Read<typeof recognised>

/** Marks whoever is in the picture, once for a `visitId`: so it is asked again where its answer gets lost. */
export function markFaceAttendance(form: FormData) {
  const mark = (timeout: number) =>
    microService.post('markFaceAttendance', form, reply(recognised), { ...quiet, anyCode: true, timeout })
  return mark(60_000).then(undefined, error => (mayBeDone(error) ? mark(10_000) : Promise.reject(error)))
}

/** Whose registrations a list shows. */
export type TabType = 'self' | 'all' | 'team'

const stats = record({ Total: number, Registered: number, PendingPhoto: number })
export type RegistrationStats = Read<typeof stats>

export const getRegistrationStats = (EmployeeType: TabType) =>
  microService.get('getRegistrationStats', { EmployeeType }, stats, orNone)

const configuration = record({
  /** The pictures' quality is checked before they are registered. */
  isAzureService: yes,
})
export type FaceConfiguration = Read<typeof configuration>

export const getFaceConfiguration = () => microService.get('getFaceConfiguration', undefined, configuration)

const registration = record({
  employeeCode: text,
  employeeName: text,
  employeePhoto: text,
  /** How many pictures are approved, and how many wait for that. */
  registered: count,
  pending: count,
})
export type Registration = Read<typeof registration>

export const facesPageSize = 20

export const getFaceRegistrations = (employeeType: TabType, pageIndex: number, searchText: string) =>
  microService.get(
    'getFaceRegistrations',
    { employeeType, pageIndex, pageSize: facesPageSize, searchText },
    list(registration),
    quiet,
  )

const faceImage = record({
  encodingId: count,
  imagePath: text,
  /** 3 with the description "pending": waits for approval. */
  uploadingStatus: count,
  uploadingStatusDescription: text,
  uploadedOn: day('YYYY-MM-DD'),
})
export type FaceImage = Read<typeof faceImage>

export const getFaceImages = (employeeCode: string) =>
  microService.get('getFaceImages', { employeeCode }, list(faceImage), quiet)

export const faceDecisions = { approve: 1, reject: 2, delete: 4 } as const

interface Decisions {
  imageApprovalList: { imageId: number; statusId: number }[]
}

export const updateImage = (body: Decisions) => microService.post('updateFaceImages', body, unread, harmless)
export const deleteImage = (body: Decisions) => microService.post('deleteFaceImages', body, unread, harmless)

const formOf = (employeeCode: string, pictures: File[]) =>
  formWith({
    employeeCode,
    ...Object.fromEntries(pictures.map((picture, index) => [`image${index + 1}`, picture])),
  })

/** For each picture, whether a face can be told by it. */
export const checkFaceImages = (employeeCode: string, pictures: File[]) =>
  microService.post('checkFaceImages', formOf(employeeCode, pictures), list(yes))

export const registerFaceImages = (employeeCode: string, pictures: File[]) =>
  microService.post('registerFaceImages', formOf(employeeCode, pictures), unread, harmless)
