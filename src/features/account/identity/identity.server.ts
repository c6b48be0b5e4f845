import { first, list, type Read, record, reply, text, unread, yes } from '#server/read'
import { harmless, microService } from '#server/servers'

/** One datum of a card. */
const cardField = record({
  /** "EmployeeName", "EmployeePhoto" and a few more have places of their own; any other is a row. */
  fieldName: text,
  /** Text, or the address of a picture. */
  fieldValue: text,
  fieldDisplayText: text,
  isBack: yes,
})
export type CardField = Read<typeof cardField>

export const digitalCard = record({
  digitalIdData: list(cardField),
  /** "t1" to "t7" */
  templateCode: text,
  colorArray: list(record({ code: text, colorCode: text })),
  /** What the QR code says. Only the server can make and check it. */
  qrCode: text,
})
export type DigitalCard = Read<typeof digitalCard>

interface CardRequest {
  screenCode: 'afterLogin'
  deviceId: string
  latitude: number | ''
  longitude: number | ''
}

export const generateSelfDigitalIdAfterLogin = (request: CardRequest) =>
  microService.post('generateSelfDigitalIdAfterLogin', request, reply(digitalCard), {
    anyCode: true,
    ...harmless,
  })

/** Whose card was scanned. */
export const cardHolder = record({
  employeeName: text,
  employeeCode: text,
  designation: text,
  department: text,
  location: text,
  employeePhoto: text,
  /** What the server says of the card. */
  message: text,
})
export type CardHolder = Read<typeof cardHolder>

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
  microService.post('scanDigitalIDQRCode', request, reply(first(cardHolder)), { anyCode: true, ...harmless })

export const acknowledgeKelvoId = () => microService.post('acknowledgeKelvoId', undefined, unread, harmless)
