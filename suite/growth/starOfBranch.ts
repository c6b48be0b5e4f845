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
  /** This month's. */
  nomination?: Nomination
}

const categories = ['Customer service', 'Business growth', 'Recovery', 'Digital banking', 'Compliance']

const branchesIn = kept((): Branch[] => [
  {
    branchId: 4101,
    branchCode: 'FRT',
    branchName: 'Fort',
    panel: ['M1001', 'E1002', 'E1003'],
    staff: ['E1001', 'E1004', 'E1005', 'E1006', 'E1010'],
  },
  {
    branchId: 4102,
    branchCode: 'KTD',
    branchName: 'Kothrud',
    panel: ['M1001', 'E1007', 'E1008'],
    staff: ['E1009', 'E1011', 'E1012'],
    nomination: {
      nominee: 'E1009',
      nominator: 'E1007',
      categories: [1, 4],
      remark: 'Helped two hundred pensioners to start with mobile banking.',
      opinions: new Map(),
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

const branchOf = ({ company, person, query, body }: Asking) =>
  seatsOf(company, person).find(({ branchId }) => branchId === Number(query.branchId ?? body.branchId)) ??
  refuse('You are not on the panel of this branch.')

/** The nominee is the star while more than half of the panel agree, the nominator counted. */
function starOf({ nomination, panel }: Branch) {
  const agreeing = [...(nomination?.opinions.values() ?? [])].filter(({ opinion }) => opinion === 1)
  return 1 + agreeing.length > panel.length / 2 ? nomination : undefined
}

/** The last two years have stars, but for the month three months ago. */
const earlierStarOf = ({ staff }: Branch, monthsAgo: number) =>
  monthsAgo > 0 && monthsAgo <= 24 && monthsAgo !== 3
    ? { nominee: staff[monthsAgo % staff.length]!, categories: [(monthsAgo % categories.length) + 1] }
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
  getNominationGategory: () => ({
    CategoryList: categories.map((CategoryCode, index) => ({ categoryId: index + 1, CategoryCode })),
  }),

  getEOMList({ company, query }) {
    const now = new Date(company.now())
    const monthsAgo =
      (now.getFullYear() - Number(query.year)) * 12 + now.getMonth() + 1 - Number(query.monthNumber)
    const employeeOfTheMonthList = branchesIn(company).flatMap(branch => {
      const star = monthsAgo ? earlierStarOf(branch, monthsAgo) : starOf(branch)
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
    const { nomination, panel } = branchOf(asking)
    if (!nomination)
      return inPart({ nominatedPersonDetails: null, nominatedByName: null, otherPanelMembersOpinion: null })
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
    if (branch.nomination && branch.nomination.nominator !== person.code)
      refuse('Another member of the panel has nominated somebody already.')
    branch.nomination = {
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
    const { person, body } = asking
    const nomination = branchOf(asking).nomination ?? refuse('Nobody is nominated yet.')
    if (nomination.nominator === person.code) refuse('This is your own nomination.')
    if (nomination.nominee !== body.employeeCode)
      refuse('The nomination has changed. Please look at it again.')
    if (body.employeeOpinion === 2 && !body.remark) refuse('Please say why you disagree.')
    nomination.opinions.set(person.code, {
      opinion: body.employeeOpinion,
      remark: body.remark,
      attachment: body.attachmentName || undefined,
    })
    return { Message: 'Your opinion is saved.' }
  },
}
