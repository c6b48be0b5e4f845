import { microService } from '#server/servers'

const quiet = { quiet: true } as const

/** Whom the server recognised, and whether the attendance was marked: then its code is 1. */
export interface Recognised {
  empCode?: string
  /** As the screen shows the person. */
  empName?: string
  /** As the person is spoken to; "unknown" for a face that nobody has. */
  name?: string
}

export const markFaceAttendance = (form: FormData) =>
  microService.post<Recognised | null>('markFaceAttendance', form, {
    ...quiet,
    anyCode: true,
    timeout: 60_000,
  })

/** Whose registrations a list shows. */
export type TabType = 'self' | 'all' | 'team'

export interface RegistrationStats {
  Total: number
  Registered: number
  PendingPhoto: number
}

export const getRegistrationStats = (EmployeeType: TabType) =>
  microService.get<RegistrationStats>('getRegistrationStats', { EmployeeType }, quiet)

export interface FaceConfiguration {
  /** The pictures' quality is checked before they are registered. */
  isAzureService: boolean
}

export const getFaceConfiguration = () => microService.get<FaceConfiguration>('getFaceConfiguration')

export interface Registration {
  employeeCode: string
  employeeName: string
  employeePhoto: string
  /** How many pictures are approved, and how many wait for that. */
  registered: number
  pending: number
}

export const pageSize = 20

export const getFaceRegistrations = (employeeType: TabType, pageIndex: number, searchText: string) =>
  microService.get<Registration[]>(
    'getFaceRegistrations',
    { employeeType, pageIndex, pageSize, searchText },
    quiet,
  )

export interface FaceImage {
  encodingId: number
  imagePath: string
  /** 3 with the description "pending": waits for approval. */
  uploadingStatus: number
  uploadingStatusDescription: string
  uploadedOn: string
}

export const getFaceImages = (employeeCode: string) =>
  microService.get<FaceImage[]>('getFaceImages', { employeeCode }, quiet)

export const decisions = { approve: 1, reject: 2, delete: 4 } as const

interface Decisions {
  imageApprovalList: { imageId: number; statusId: number }[]
}

export const updateImage = (body: Decisions) => microService.post('updateFaceImages', body)
export const deleteImage = (body: Decisions) => microService.post('deleteFaceImages', body)

const formOf = (employeeCode: string, pictures: File[]) => {
  const form = new FormData()
  form.append('employeeCode', employeeCode)
  for (const [index, picture] of pictures.entries()) form.append(`image${index + 1}`, picture, picture.name)
  return form
}

/** For each picture, whether a face can be told by it. */
export const checkFaceImages = (employeeCode: string, pictures: File[]) =>
  microService.post<boolean[]>('checkFaceImages', formOf(employeeCode, pictures))

export const registerFaceImages = (employeeCode: string, pictures: File[]) =>
  microService.post('registerFaceImages', formOf(employeeCode, pictures))
