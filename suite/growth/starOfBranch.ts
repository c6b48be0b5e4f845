/*
 * Lets the panel of a branch choose an employee of the month. A panel member nominates somebody,
 * the others agree or disagree, and getEOMList shows who has won. The nominations sit in the
 * branches from branchesIn, by month, and nominateEoM and giveEoMOpinion change them there, for
 * the current month. An opinion needs a nomination first. Handlers that deal with one branch go
 * through branchOf, which admits members of its panel only.
 */
import type { Day } from '#base/days'
import { firstDayOf, todayOf } from '#suite/calendar'
import { type Company, nameOf, type Person, personOf } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, type Asking, kept, refuse } from '#suite/suite'

interface Opinion {
  /** 1 agreed, 2 disagreed */
  opinion: number
  remark: string
  attachment?: string
}

interface Nomination {
  nominee: string
  nominator: string
  categories: number[]
  remark: string
  attachment?: string
  opinions: Map<string, Opinion>
}

interface Branch {
  branchId: number
  branchCode: string
  branchName: string
  panel: string[]
  staff: string[]
  /** By month, YYYY-MM. */
  nominations: Record<string, Nomination>
}

/**
 * Cuts '2024-05-17' to '2024-05', the form of the keys in nominations.
 */
const monthOf = (day: Day) => day.slice(0, 7)

const thisMonth = (company: Company) => monthOf(todayOf(company))

const categories = ['Customer service', 'Business growth', 'Recovery', 'Digital banking', 'Compliance']

/**
 * Handlers write into these objects, so the code relies on kept giving back the same ones for a
 * company. One person sits on both panels, which is why requests must name the branch. The second
 * branch begins with a nomination that has no opinions yet: 1 vote of 3, so not a star.
 */
const branchesIn = kept((company): Branch[] => [
  {
    branchId: 4101,
    branchCode: 'FRT',
    branchName: 'Fort',
    panel: ['M1001', 'E1002', 'E1003'],
    staff: ['E1001', 'E1004', 'E1005', 'E1006', 'E1010'],
    nominations: {},
  },
  {
    branchId: 4102,
    branchCode: 'KTD',
    branchName: 'Kothrud',
    panel: ['M1001', 'E1007', 'E1008'],
    staff: ['E1009', 'E1011', 'E1012'],
    nominations: {
      [monthOf(firstDayOf(company))]: {
        nominee: 'E1009',
        nominator: 'E1007',
        categories: [1, 4],
        remark: 'Helped two hundred pensioners to start with mobile banking.',
        opinions: new Map(),
      },
    },
  },
])

/** Only the bank has panels. */
const seatsOf = (company: Company, { code }: Person) =>
  company.code === 'AMBRA' ? branchesIn(company).filter(({ panel }) => panel.includes(code)) : []

/** The branches on whose panel a person sits. */
export const branchesOf = (company: Company, person: Person) =>
  seatsOf(company, person).map(({ branchId, branchCode, branchName }) => ({
    branchId,
    branchCode,
    branchName,
  }))

/**
 * The branch id comes from the query or else from the body, so reading and writing handlers can
 * share this. An unknown branch and one where the asker has no seat get the same refusal.
 */
const branchOf = ({ company, person, query, body }: Asking) =>
  seatsOf(company, person).find(({ branchId }) => branchId === Number(query.branchId ?? body.branchId)) ??
  refuse('You are not on the panel of this branch.')

/** The nominee is the star while more than half of the panel agree, the nominator counted. */
function starOf({ nominations, panel }: Branch, month: string) {
  // The 1 stands for the nominator, who can't appear among the opinions because giveEoMOpinion
  // refuses them. In a panel of 3, one more agreeing member is enough, as 2 > 1.5; a panel of 4
  // would need two more, as 2 > 2 fails. A month without a nomination gives undefined.
  const nomination = nominations[month]
  const agreeing = [...(nomination?.opinions.values() ?? [])].filter(({ opinion }) => opinion === 1)
  return 1 + agreeing.length > panel.length / 2 ? nomination : undefined
}

/** The two years before the company was first looked at have stars, but for one month. */
const earlierStarOf = ({ staff }: Branch, monthsBefore: number) =>
  monthsBefore <= 24 && monthsBefore !== 3
    ? { nominee: staff[monthsBefore % staff.length]!, categories: [(monthsBefore % categories.length) + 1] }
    : undefined

function employeeRecord(company: Company, code: string) {
  const person = personOf(company, code)
  return {
    employeeCode: person.code,
    employeeName: nameOf(person),
    department: person.department,
    employeePhoto: person.photo || null,
  }
}

/**
 * The nominator has no entry in opinions, so the nomination itself is shown as their agreement,
 * with its remark. A member who hasn't answered yet gets null in the three opinion fields.
 */
function opinionRecord(company: Company, { nominator, remark, opinions }: Nomination, code: string) {
  const given = code === nominator ? { opinion: 1, remark, attachment: undefined } : opinions.get(code)
  return {
    ...employeeRecord(company, code),
    employeeOpinion: given?.opinion ?? null,
    employeeRemark: given?.remark ?? null,
    attachmentName: given?.attachment ?? null,
  }
}

export const core: Answers['core'] = {
  // Ids are places counted from 1. Nominations store these ids, so changing the order would rename
  // the categories of existing ones.
  getNominationGategory: () => ({
    CategoryList: categories.map((CategoryCode, index) => ({ categoryId: index + 1, CategoryCode })),
  }),

  getEOMList({ company, query }) {
    // The month is padded to match the stored keys: 2024 and 5 give '2024-05'.
    const month = `${query.year}-${String(query.monthNumber).padStart(2, '0')}`
    const [year, number] = firstDayOf(company).split('-').map(Number)
    // Counts the months from the one asked for to the company's first: with a first day in
    // 2024-02, a request for 2023-11 gives 12 + 2 - 11 = 3.
    const monthsBefore = (year! - Number(query.year)) * 12 + number! - Number(query.monthNumber)
    const employeeOfTheMonthList = branchesIn(company).flatMap(branch => {
      // Months before the first one have no votes and take a star from a fixed rule: one month
      // back at the first branch gives staff[1], 'E1004', with category 2. From the first month
      // on, the votes decide.
      const star = monthsBefore > 0 ? earlierStarOf(branch, monthsBefore) : starOf(branch, month)
      // The empty list makes flatMap drop a branch without a star.
      if (!star) return []
      const categoryNames = star.categories.map(id => categories[id - 1])
      return { ...employeeRecord(company, star.nominee), branchName: branch.branchName, categoryNames }
    })
    return employeeOfTheMonthList.length ? { employeeOfTheMonthList } : refuse('No record found')
  },

  getEOMEmployeeList(asking) {
    const wanted = asking.query.searchText!.toLowerCase()
    return {
      employeeList: branchOf(asking)
        .staff.map(code => employeeRecord(asking.company, code))
        .filter(({ employeeName, employeeCode }) =>
          `${employeeName} ${employeeCode}`.toLowerCase().includes(wanted),
        ),
    }
  },

  getRNRNominationDetails(asking) {
    const { company, person } = asking
    const { nominations, panel } = branchOf(asking)
    const nomination = nominations[thisMonth(company)]
    if (!nomination)
      return inPart({ nominatedPersonDetails: null, nominatedByName: null, otherPanelMembersOpinion: null })
    // The asker's own opinion is kept apart from those of the rest of the panel. Categories go out
    // joined, [1, 4] as '1|4', the same form that nominateEoM splits.
    return inPart({
      nominatedPersonDetails: {
        ...employeeRecord(company, nomination.nominee),
        nominatedCategory: nomination.categories.join('|'),
        remark: nomination.remark,
        attachmentName: nomination.attachment ?? null,
      },
      nominatedByName: nameOf(personOf(company, nomination.nominator)),
      loggedInEmployeeOpinion: opinionRecord(company, nomination, person.code),
      otherPanelMembersOpinion: panel
        .filter(code => code !== person.code)
        .map(code => opinionRecord(company, nomination, code)),
    })
  },

  nominateEoM(asking) {
    const { company, person, body } = asking
    const branch = branchOf(asking)
    const nominee = personOf(company, body.employeeCode).code
    if (!branch.staff.includes(nominee)) refuse('This employee does not work at this branch.')
    if (!body.nominatedCategory || !body.remark) refuse('A nomination needs a category and a remark.')
    const month = thisMonth(company)
    // The member who nominated first may nominate again in the same month; the others may only
    // give an opinion.
    if (branch.nominations[month] && branch.nominations[month].nominator !== person.code)
      refuse('Another member of the panel has nominated somebody already.')
    // A new nomination starts with an empty Map, so opinions on the one before don't count for it.
    // Keeping them would carry votes over to another nominee.
    branch.nominations[month] = {
      nominee,
      nominator: person.code,
      categories: body.nominatedCategory.split('|').map(Number),
      remark: body.remark,
      attachment: body.attachmentName || undefined,
      opinions: new Map(),
    }
    return { Message: 'Your nomination is sent to the panel.' }
  },

  giveEoMOpinion(asking) {
    const { company, person, body } = asking
    const nomination = branchOf(asking).nominations[thisMonth(company)] ?? refuse('Nobody is nominated yet.')
    if (nomination.nominator === person.code) refuse('This is your own nomination.')
    // The sender names the nominee they have seen. If the nominator has switched to somebody else
    // meanwhile, the vote would otherwise go to the wrong person.
    if (nomination.nominee !== body.employeeCode)
      refuse('The nomination has changed. Please look at it again.')
    if (body.employeeOpinion === 2 && !body.remark) refuse('Please say why you disagree.')
    // A later opinion of the same member replaces the earlier one, so minds can change without a
    // double vote.
    nomination.opinions.set(person.code, {
      opinion: body.employeeOpinion,
      remark: body.remark,
      attachment: body.attachmentName || undefined,
    })
    return { Message: 'Your opinion is saved.' }
  },
}
