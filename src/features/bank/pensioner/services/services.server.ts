/*
 * Fetches the pensioner's documents and handles the consent for flight booking. The three
 * documents share the serverFile reader. For a booking, getConsentDetails tells whether consent
 * exists and lists the agencies, getConsentNoteList gives the statements, and saveBooking sends
 * back their ids.
 */
import { type Day, writeDay } from '#base/days'
import { serverFile } from '#features/bank/serverFile'
import { map, type Read, record, rowsWith, text, unread, yes } from '#server/read'
import { harmless } from '#server/servers'
import { pensionerService } from '../pensionerService'

export const getPensionSlip = (month: Day) =>
  pensionerService.get(
    'getPensionSlip',
    { Month: writeDay(month, 'M'), Year: writeDay(month, 'YYYY') },
    serverFile,
  )

export const getPaymentAdvice = () => pensionerService.get('getPensionPaymentAdvice', undefined, serverFile)

export const getIdCard = () => pensionerService.get('getPensionerIdCard', undefined, serverFile)

/** A web page's address, which may be written as "www.example.com"; empty for anything else. */
const webAddress = map(text, written => {
  const address = written.trim()
  if (/^(https?:\/\/|\/)/i.test(address)) return address
  return /^[\w-]+(\.[\w-]+)+(\/|$)/.test(address) ? `https://${address}` : ''
})

/** Its website names an agency that has no other name. */
const agency = map(record({ agencyName: text, webUrl: webAddress }), ({ agencyName, webUrl }) => ({
  agencyName: agencyName || webUrl.replace(/^https?:\/\/(www\.)?|\/.*$/g, ''),
  webUrl,
}))

const consentDetails = record({ isConsentGiven: yes, agencies: rowsWith('agencyName', agency) })
export type ConsentDetails = Read<typeof consentDetails>

export const getConsentDetails = () => pensionerService.get('consentDetail', undefined, consentDetails)

export const getConsentNoteList = () =>
  pensionerService.get('consentNote', undefined, rowsWith('note', record({ noteId: text, note: text })), {
    quiet: true,
  })

export const saveBooking = (noteIds: string[]) =>
  pensionerService.post('saveFlightConsent', { noteIds }, unread, harmless)
