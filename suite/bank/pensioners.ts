/*
 * Holds the bank's branches and the pensions it pays, and works out what other code needs from
 * them. Both lists are built per company and then kept. pensionOf is the test of whether somebody
 * is a pensioner, and ownPension is the same lookup for services that must refuse everyone else.
 * monthOf splits a month's amount, sealed enciphers text for the client, and the paying branch
 * request brings these together in one enciphered reply.
 */
import { type Day, writeDay } from '#base/days'
import { encryptText, getIVKey } from '#server/crypto'
import { todayOf } from '#suite/calendar'
import { type Company, findPerson, isSameCode, nameOf, type Person } from '#suite/company'
import { type Answers, kept, refuse } from '#suite/suite'

export interface Branch {
  /**
   * Given by place in the list, from 101 upwards; requests name a branch by it.
   */
  unitId: number
  code: string
  name: string
  /** The code of its manager, where it has one. */
  manager?: string
}

export interface Pension {
  /** Paid to the family of an employee who has died. */
  isFamily: boolean
  /**
   * Compared as text elsewhere, so it must stay in the form YYYY-MM-DD.
   */
  retired: Day
  ppoNumber: string
  account: string
  /** A month's, in whole rupees. */
  basic: number
  branch: Branch
}

/**
 * Split at spaces, so a town's name must be a single word.
 */
const towns = 'Mumbai Nashik Nagpur Kolhapur Satara Solapur Kochi Thrissur Surat Vadodara Indore'.split(' ')
const quarters = ['Main', 'Market Yard', 'Station Road', 'Civil Lines', 'Industrial Estate']

/**
 * Three named branches and 11 towns with 5 quarters each make 58, with unit ids 101 to 158 and
 * codes 00412 to 00469. Both follow the place, so add new branches at the end. The first branch
 * pays the pensions below, and the third has no manager.
 */
export const branchesOf = kept((): Branch[] =>
  [
    { name: 'Shivajinagar, Pune', manager: 'M1001' },
    { name: 'Kothrud, Pune', manager: 'H1001' },
    { name: 'Lonavala' },
    ...towns.flatMap(town => quarters.map(quarter => ({ name: `${quarter}, ${town}`, manager: 'E1002' }))),
  ].map((branch, index) => ({ ...branch, unitId: 101 + index, code: `00${412 + index}` })),
)

const pensionsOf = kept((company): Record<string, Pension> => {
  // Retirement dates count back from the current year, so they stay in the past whenever the data
  // is built.
  const year = Number(todayOf(company).slice(0, 4))
  const pension = (number: number, retired: Day, basic: number, isFamily = false) => ({
    isFamily,
    retired,
    basic,
    ppoNumber: `AMB/PPO/${number}`,
    account: `3021447${number}`,
    branch: branchesOf(company)[0]!,
  })
  // P1002 alone passes true and so has a family pension, which bars a change of picture.
  return {
    P1001: pension(1001, `${year - 2}-09-30`, 48_600),
    P1002: pension(1002, `${year - 8}-04-30`, 21_400, true),
    P1003: pension(1003, `${year - 1}-02-28`, 32_800),
    P1004: pension(1004, `${year - 6}-07-31`, 56_200),
  }
})

/** Nothing for those who still work. */
export const pensionOf = (company: Company, { code }: Person): Pension | undefined =>
  pensionsOf(company)[code]

/**
 * Callers can use the result without a check, because refuse takes over where there is no pension.
 */
export const ownPension = (company: Company, person: Person) =>
  pensionOf(company, person) ?? refuse('This service is for pensioners.')

/** What a month's pension is made of, in whole rupees. */
export function monthOf({ basic }: Pension) {
  // Multiplying before dividing keeps whole rupees while basic is a multiple of 100. A basic of
  // 48600 gives 8748 relief and 2430 tax, so 54918 net.
  const relief = (basic * 18) / 100
  const tax = (basic * 5) / 100
  return { basic, relief, tax, net: basic + relief - tax }
}

/** A text as it travels: enciphered under a key of its own, which goes with it. */
export const sealed = (company: Company, text: string) =>
  encryptText(text, undefined, getIVKey(company.now()))

export function managerOf(company: Company, branch?: Branch) {
  const manager = findPerson(company, branch?.manager)
  // Covers a missing branch as well as one without a manager. Callers choose: the photo service
  // refuses, the branch request passes the null on.
  if (!manager) return null
  const { code, salutation, photo } = manager
  return { employeeCode: code, salutation, name: nameOf(manager), employeePhoto: photo || null }
}

export const microService: Answers['microService'] = {
  getPensionPayingBranchDetail({ company, person, query }) {
    // The code in the query must be the asker's own, even though the lookup below goes by person.
    if (!isSameCode(query.EmployeeCode, person.code)) refuse('These are not your details.')
    // Not ownPension, since people who still work also get a reply here, with nulls for the
    // details.
    const pension = pensionOf(company, person)
    const details = pension && {
      pensionPayingBranch: {
        attributeDescription: 'Branch',
        attributeUnitCode: pension.branch.code,
        attributeUnitDescription: pension.branch.name,
      },
      branchManager: managerOf(company, pension.branch),
      empCircle: { attributeUnitCode: 'MAH', attributeUnitDescription: 'Maharashtra' },
      empDetail: { employeeCode: person.code, dateOfRetirement: writeDay(pension.retired, 'DD/MM/YYYY') },
    }
    // Has the same four keys as details, so the client reads one shape in both cases.
    const none = { pensionPayingBranch: null, branchManager: null, empCircle: null, empDetail: null }
    const canUpdateProfilePic = !!pension && !pension.isFamily
    // The whole reply travels as one enciphered JSON text; syncVal must go with it.
    const { input, syncVal } = sealed(company, JSON.stringify({ canUpdateProfilePic, ...(details ?? none) }))
    return { encryptedText: input, syncVal }
  },
}
