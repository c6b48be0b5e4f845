import { settings } from '#base/settings'
import { getDeviceInformation } from '#device/information'
import { asIs, dictionary, list, map, type Read, record, reply, text, unread } from '#server/read'
import { microService, quiet } from '#server/servers'
import { shiftName } from '#ui/dayName'

/** What the company has set up for marking by QR code. */
export type QrConfiguration = Record<string, unknown>

export const getQRConfiguration = () =>
  microService.get('qrGetConfigurationFOrQR', undefined, reply(list(dictionary(asIs))), {
    loader: false,
    anyCode: true,
  })

const qrEmployee = map(
  record({
    employeeCode: text,
    employeeName: text,
    employeeCompletePhoto: text,
    /** "Present" once the employee is marked. */
    presentStatus: text,
    attributes: text,
    location: text,
    department: text,
    designation: text,
    shift: shiftName,
  }),
  employee => ({ ...employee, employeeName: employee.employeeName || employee.employeeCode }),
)
export type QrEmployee = Read<typeof qrEmployee>

export const qr_employeeListPageSize = 20

/** A page of the employees, counted from 1. */
export const getQREmployees = (pageIndex: number, searchTerm?: string) =>
  microService.get(
    'qrGetEmployeeList',
    { pageIndex, pageSize: qr_employeeListPageSize, ...(searchTerm ? { searchTerm } : {}) },
    list(qrEmployee),
    quiet,
  )

/** Marks the employee present. */
export const markPresent = async (employeeCode: string) =>
  microService.post(
    'qrMarkAttendanceByEmpDetails',
    {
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
    },
    unread,
  )
