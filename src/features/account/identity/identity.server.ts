import { microService } from '#server/servers'

/** One datum of a card. */
export interface CardField {
  /** "EmployeeName", "EmployeePhoto" and a few more have places of their own; any other is a row. */
  fieldName: string
  /** Text, or the address of a picture. */
  fieldValue: string
  fieldDisplayText: string
  isBack: boolean
}

export interface DigitalCard {
  digitalIdData: CardField[]
  /** "t1" to "t7" */
  templateCode?: string
  colorArray?: { code: string; colorCode?: string }[]
  /** What the QR code says. Only the server can make and check it. */
  qrCode?: string
}

export interface CardRequest {
  screenCode: 'afterLogin'
  deviceId: string
  latitude: number | ''
  longitude: number | ''
}

export const generateSelfDigitalIdAfterLogin = (request: CardRequest) =>
  microService.post<DigitalCard | null>('generateSelfDigitalIdAfterLogin', request, { anyCode: true })

/** Whose card was scanned. */
export interface CardHolder {
  employeeName: string
  employeeCode: string
  designation?: string
  department?: string
  location?: string
  employeePhoto?: string
  /** What the server says of the card. */
  message?: string
}

export interface CardCheck {
  qrCode: string
  latitude: number
  longitude: number
  location: string
  Location?: string
  deviceId: string
  source: 'mobile'
  screenCode: 'login'
}

export const scanDigitalIDQRCode = (request: CardCheck) =>
  microService.post<CardHolder | null>('scanDigitalIDQRCode', request, { anyCode: true })

export const acknowledgeKelvoId = () => microService.post('acknowledgeKelvoId')
