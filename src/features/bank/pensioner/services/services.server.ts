import { serverFile } from '#features/bank/serverFile'
import { type Day, writeDay } from '#frame/days'
import { map, type Read, record, rowsWith, text, unread, yes } from '#server/read'
import { pensionerService } from '../pensionerService'

export const getPensionSlip = (month: Day) =>
  pensionerService.get(
    'getPensionSlip',
    { Month: writeDay(month, 'M'), Year: writeDay(month, 'YYYY') },
    serverFile,
  )

export const getPaymentAdvice = () => pensionerService.get('getPensionPaymentAdvice', undefined, serverFile)

export const getIdCard = () => pensionerService.get('getPensionerIdCard', undefined, serverFile)

/** Empty for anything but a web page's address. */
const webAddress = map(text, address => (/^(https?:\/\/|\/)/i.test(address.trim()) ? address.trim() : ''))

const consentDetails = record({
  isConsentGiven: yes,
  agencies: rowsWith('agencyName', record({ agencyName: text, webUrl: webAddress })),
})
export type ConsentDetails = Read<typeof consentDetails>

export const getConsentDetails = () => pensionerService.get('consentDetail', undefined, consentDetails)

export const getConsentNoteList = () =>
  pensionerService.get('consentNote', undefined, rowsWith('note', record({ noteId: text, note: text })), {
    quiet: true,
  })

export const saveBooking = (noteIds: string[]) =>
  pensionerService.post('saveFlightConsent', { noteIds }, unread)
