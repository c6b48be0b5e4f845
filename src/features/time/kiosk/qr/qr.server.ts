import { getDeviceInformation } from '#device/information'
import { microService } from '#server/servers'
import { settings } from '#session/settings'

/** What the company has set up for marking by QR code. */
export type QrConfiguration = Record<string, unknown>

export const getQRConfiguration = () =>
  microService.get<QrConfiguration[] | null>('qrGetConfigurationFOrQR', undefined, {
    loader: false,
    anyCode: true,
  })

export interface QrEmployee {
  employeeCode: string
  employeeName: string
  employeeCompletePhoto?: string
  /** "Present" once the employee is marked. */
  presentStatus?: string
  attributes?: string
  location?: string
  department?: string
  designation?: string
  shift?: string
}

export const qr_employeeListPageSize = 20

/** A page of the employees, counted from 1. */
export const getQREmployees = (pageIndex: number, searchTerm?: string) =>
  microService.get<QrEmployee[]>(
    'qrGetEmployeeList',
    { pageIndex, pageSize: qr_employeeListPageSize, ...(searchTerm ? { searchTerm } : {}) },
    { quiet: true },
  )

/** Marks the employee present. */
export const markPresent = async (employeeCode: string) =>
  microService.post('qrMarkAttendanceByEmpDetails', {
    transType: 'draft',
    employeeCode,
    checkParameter: 'draft',
    result: 'P',
    latitude: 0,
    longitude: 0,
    location: '',
    source: 'mobile',
    appVersion: settings.application_version,
    deviceId: (await getDeviceInformation()).deviceuuid,
  })
