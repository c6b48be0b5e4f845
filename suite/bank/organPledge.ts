/*
 * Records which organs people pledge to donate and shows the choices, the donor counts and the
 * latest donors. All pledges of a company lie in one map by the donor's code, with one entry for
 * each donor, and the map's order is the order in which people last pledged. `saveOrganDonation`
 * keeps that order and `latestDonorList` reads it backwards. A blood group given with a pledge is
 * also written to the person's profile.
 */
import { addDays, type Day } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { findSection } from '#suite/profile/configuration'
import { recordsOf } from '#suite/profile/dossier'
import { entriesOf } from '#suite/profile/masters'
import { type Answers, good, kept, refuse } from '#suite/suite'
import { pensionOf } from './pensioners'

/** `others` counts the donors who don't use the app. */
const organs = [
  { organId: 1, organCode: 'fullbody', organName: 'Whole body', others: 126 },
  { organId: 2, organCode: 'eyes', organName: 'Eyes', others: 1480 },
  { organId: 3, organCode: 'heart', organName: 'Heart', others: 612 },
  { organId: 4, organCode: 'kidneys', organName: 'Kidneys', others: 845 },
  { organId: 5, organCode: 'liver', organName: 'Liver', others: 701 },
  { organId: 6, organCode: 'lungs', organName: 'Lungs', others: 388 },
  { organId: 7, organCode: 'skin', organName: 'Skin', others: 0 },
]
/**
 * A whole-body pledge takes the place of all single organs and leaves nothing more to pledge.
 */
const wholeBody = 1

interface Pledge {
  organIds: number[]
  /**
   * The description, such as "B+", not the id that the request carries.
   */
  bloodGroup?: string
  day: Day
}

const daysAgo = (company: Company, days: number) => addDays(firstDayOf(company), -days)

/** By the donor's code, the latest one last. */
const pledgesOf = kept(
  company =>
    new Map<string, Pledge>([['P1001', { organIds: [2, 4], bloodGroup: 'B+', day: daysAgo(company, 40) }]]),
)

/**
 * With `own` undefined, `hasDonated` is null, as the question wasn't asked; with an empty list it
 * is false. The count adds the app's pledges to `others`, so the first sample pledge makes 1481
 * donors of eyes.
 */
function organList(company: Company, own: number[] | undefined) {
  const pledges = [...pledgesOf(company).values()]
  return organs.map(({ others, ...organ }) => ({
    ...organ,
    donorCount: others + pledges.filter(({ organIds }) => organIds.includes(organ.organId)).length,
    hasDonated: own?.includes(organ.organId) ?? null,
  }))
}

/** A blood group that comes with a pledge goes into the donor's personal details. */
function keepBloodGroup(company: Company, person: Person, id: unknown) {
  const { description } =
    entriesOf(company, 'BloodGroupID').find(group => group.id === Number(id)) ??
    refuse('This blood group is not known.')
  // A person without such a record still gets the blood group into the pledge.
  const [personal] = recordsOf(company, person, findSection(company, 114)!)
  if (personal) personal.values.BloodGroupID = description
  return description
}

export const microService: Answers['microService'] = {
  isEmployeeDonor: ({ company, person }) => pledgesOf(company).has(person.code),

  getOrganMasterWithDonorCount: ({ company }) => organList(company, undefined),

  // Somebody without a pledge gets an empty list, so that each organ says false and not null.
  getDonatedOrganList: ({ company, person }) =>
    organList(company, pledgesOf(company).get(person.code)?.organIds ?? []),

  latestDonorList({ company }) {
    // A map gives its entries in the order they were added, so turning them round puts the latest
    // pledge first.
    const own = [...pledgesOf(company)].reverse().map(([code, { day }]) => {
      const person = personOf(company, code)
      return {
        employeeName: nameOf(person),
        employeePhoto: person.photo || null,
        branchName: pensionOf(company, person)?.branch.name ?? person.location,
        pledgeDate: `${day}T00:00:00`,
      }
    })
    // These lie 52 and 75 days back, before the sample pledge of 40 days, so they can follow the
    // app's own donors without sorting.
    const earlier = [
      {
        employeeName: 'Kamala Sathe',
        employeePhoto: null,
        branchName: 'Main, Nashik',
        pledgeDate: `${daysAgo(company, 52)}T00:00:00`,
      },
      {
        employeeName: 'Thomas Kurien',
        employeePhoto: null,
        branchName: 'Station Road, Kochi',
        pledgeDate: `${daysAgo(company, 75)}T00:00:00`,
      },
      { employeeName: 'Harish Trivedi', employeePhoto: null, branchName: null, pledgeDate: null },
    ]
    return { donors: [...own, ...earlier] }
  },

  saveOrganDonation({ company, person, body }) {
    const added: number[] = body.organIds ?? []
    const pledges = pledgesOf(company)
    const { organIds: before = [], bloodGroup } = pledges.get(person.code) ?? {}
    // One unknown id refuses the whole request, so no part of it is saved.
    if (!added.length || added.some(id => !organs.some(({ organId }) => organId === id)))
      refuse('Choose an organ.')
    // Going from single organs to the whole body is allowed; the other way round is refused.
    if (before.includes(wholeBody) || added.some(id => before.includes(id)))
      refuse('You have pledged this already.')
    // With eyes and kidneys pledged, [2, 4], adding 3 gives [2, 4, 3], while adding 1 gives just
    // [1]. Without a new blood group the earlier one stays. An unknown one is refused here, before
    // the map is touched.
    const pledge = {
      organIds: added.includes(wholeBody) ? [wholeBody] : [...before, ...added],
      bloodGroup: body.bloodGroupId ? keepBloodGroup(company, person, body.bloodGroupId) : bloodGroup,
      day: todayOf(company),
    }
    // Setting an existing key would leave it at its old place in the map. Deleting it first moves
    // the donor to the end, where the latest pledge belongs.
    pledges.delete(person.code)
    pledges.set(person.code, pledge)
    return good(null, { message: 'Thank you for your pledge.' })
  },
}
