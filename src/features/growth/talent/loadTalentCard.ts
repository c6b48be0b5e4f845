import { isOwnCode } from '#base/identity'
import { textMessages } from '#base/texts'
import { user } from '#base/user'
import { sessionVars } from '#base/vars'
import { aborted, ajaxErrorCall, refused } from '#server/errors'
import { count, list, type Read, record, text } from '#server/read'
import { type Asked, microService } from '#server/servers'

const talentProfile = record({
  employeeCode: text,
  employeeName: text,
  employeePhoto: text,
  positionCode: text,
  team: record({ directReportees: count }),
  attributetypeUnitdescription: list(record({ attributeType: text, attributeTypeUnitDescription: text })),
})
export type TalentProfile = Read<typeof talentProfile>

declare global {
  interface SessionVars {
    /** Whose talent card is open. */
    talentProfileData: TalentProfile
  }
  interface User {
    edDirectReportees?: number
  }
}

export const getTalentProfileData = (EmployeeCode: string, asked: Asked) =>
  microService.get('getTalentProfileData', { EmployeeCode }, talentProfile, { timeout: 30_000, ...asked })

/**
 * Makes a person's card the open one, once their profile has come. Without a code: the user's own. Where `zeroIsNone`,
 * somebody without a card is no failure: the page says so.
 */
export async function loadTalentCard(EmployeeCode = '', asked: Asked = {}) {
  const fallback = textMessages.messages.fetchProfileData
  const profile = await getTalentProfileData(EmployeeCode, { fallback, ...asked })
  if (!profile.employeeCode) {
    if (asked.zeroIsNone) return void delete sessionVars.talentProfileData
    const missing = refused(fallback)
    if (asked.quiet) throw missing
    await ajaxErrorCall(missing)
    throw aborted()
  }
  if (user && isOwnCode(profile.employeeCode)) user.edDirectReportees = profile.team.directReportees
  sessionVars.talentProfileData = profile
  return profile
}
