import { user } from '#base/user'
import { getBloodGroups } from '#features/bank/pensioner/details/masters.server'
import { pensionerService } from '#features/bank/pensioner/pensionerService'
import {
  first,
  list,
  map,
  messageOf,
  named,
  number,
  type Read,
  record,
  rowsWith,
  text,
  whole,
  yes,
} from '#server/read'
import { day } from '#server/readDates'
import { harmless, microService, orNone, quiet } from '#server/servers'

export const wholeBody = 'fullbody'

/** A code reads as a name, too: "eyes" as "Eyes". */
const organName = map(text, name =>
  name === wholeBody ? 'Whole body' : name.charAt(0).toUpperCase() + name.slice(1),
)

const organs = rowsWith(
  'organId',
  record({
    organId: number,
    organCode: text,
    organName: named(['organName', 'organCode'], organName),
    donorCount: number,
    hasDonated: yes,
  }),
)
export type Organ = Read<typeof organs>[number]

/** What can be pledged. It says nothing of the user's own pledge. */
export const getOrganList = () =>
  pensionerService.get(
    'getOrganMasterWithDonorCount',
    undefined,
    map(organs, all => all.map(organ => ({ ...organ, hasDonated: false }))),
    quiet,
  )

/** The same organs, with those marked that the user has pledged. */
export const getAlreadyDonatedOrgansList = () =>
  pensionerService.get('getDonatedOrganList', undefined, organs, {
    quiet: true,
    zeroIsNone: false,
    fallback: 'Some error occurred while fetching data.',
  })

const champion = record({
  employeeName: text,
  employeePhoto: text,
  branchName: text,
  pledgeDate: day('YYYY-MM-DD'),
})
export type Champion = Read<typeof champion>

export const getLatestDonors = () =>
  pensionerService.get('latestDonorList', undefined, record({ donors: list(champion) }))

/** Gives what the server has to say. */
export const saveOrganDonation = (organIds: number[], bloodGroupId: string | null) =>
  pensionerService.post('saveOrganDonation', { organIds, bloodGroupId }, whole(messageOf), harmless)

const getAboutMeDetails = () =>
  microService.post(
    'getAboutMeDetails',
    {
      SignUpId: user?.signUpID ?? '',
      subscriptionName: user?.mServiceJWTParse?.SubscriptionName ?? '',
      employeeCode: user?.EmployeeCode ?? '',
      tabId: '1',
      sectionId: 114,
      myTeamCode: 'N',
      myTeam: 'N',
    },
    first(record({ bloodGroup: named(['bloodGroupId', 'bloodGroupID'], text) })),
    orNone,
  )

/** The blood group of the user's profile, which holds its id or its name. */
export async function getOwnBloodGroup() {
  const [aboutMe, groups] = await Promise.all([getAboutMeDetails(), getBloodGroups()])
  return groups.find(({ value, label }) => [value, label].includes(aboutMe?.bloodGroup ?? ''))
}
