import { onceALogin } from '#base/once'
import { findInPages, first, list, type Read, record, text } from '#server/read'
import { day } from '#server/readDates'
import { orNone } from '#server/servers'
import { amount } from '#ui/money'
import { pensionerService } from '../pensionerService'

export const medicalPageSize = 20

export const officer = record({
  circleName: text,
  firstName: text,
  lastName: text,
  employeeCode: text,
  email: text,
  mobileNumber: text,
})
export type NodalOfficer = Read<typeof officer>

/** Those of all pages, since the server can narrow them to no other circle than the user's own. */
export async function getNodalOfficers(IsMyCircle = false) {
  const getOfficersPage = (PageIndex: number) =>
    pensionerService.get(
      'nodalOfficer',
      { IsMyCircle, PageIndex, PageSize: medicalPageSize },
      list(officer),
      orNone,
    )
  const all = new Map<string, NodalOfficer>()
  const keep = (one: NodalOfficer) => {
    all.set(JSON.stringify(one), one)
    return false
  }
  await findInPages(getOfficersPage, medicalPageSize, keep)
  return [...all.values()]
}

export const hospital = record({ hospitalName: text, address: text, city: text, contactNumber: text })
export type Hospital = Read<typeof hospital>

export function getHospitals(PageIndex: number, city: string) {
  const query = { PageIndex, PageSize: medicalPageSize, ShowMyCircleOnly: false, City: city || undefined }
  return pensionerService.get('hospitalDetails', query, list(hospital), orNone)
}

const cover = record({ policyNumber: text, sumInsured: amount, validTill: day('DD/MM/YYYY') })
export type PensionerCover = Read<typeof cover>

/** The user's own cover under the assist policy in a policy year; nothing for who isn't enrolled. */
export const getHealthAssistDetails = onceALogin((PolicyYear: string) =>
  pensionerService.get('getHealthAssistPolicyDetails', { PolicyYear }, first(cover), orNone),
)
