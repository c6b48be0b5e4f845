/*
 * Answers the sections of an employee's talent card, from profile and contacts to ratings, salary,
 * history, learning and competencies. Handlers about one employee begin with holderOf, which
 * settles whose card it is and refuses askers who may not see it; a new handler of this sort must
 * do the same before it reads anything. Nothing is stored per request: the figures are worked out
 * from the person, the company and the year.
 */
import { financialYear } from '#base/days'
import { todayOf } from '#suite/calendar'
import { positionHeldBy } from '#suite/career/positions/store'
import { type Company, nameOf, type Person, personOf, postOn, reportsOf } from '#suite/company'
import { planOf } from '#suite/growth/learning/progress'
import { managersRatings } from '#suite/growth/performance/competencies'
import { competencies, legend } from '#suite/growth/performance/competencyCatalogue'
import { idOf } from '#suite/growth/performance/people'
import { generationOf, policyOf, templatesOf } from '#suite/growth/performance/policies'
import { cyclesOf } from '#suite/growth/performance/third/cycles'
import { grossOf, yearName } from '#suite/pay/payroll'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { promotionsOf } from './promotions'

/**
 * The same list feeds the contacts and the permission check in holderOf, so whoever is offered as
 * a contact can also be opened.
 */
const othersOf = ({ company, person }: Asking) =>
  person.roles.includes('setup role') ? company.people : reportsOf(company, person)

/** Whose card a request is about: the asker's own where it names nobody. */
function holderOf(asking: Asking, code = asking.query.employeeCode) {
  // A missing or empty code stands for the asker. Their own card passes the check below even if
  // othersOf doesn't list them.
  const holder = code ? personOf(asking.company, code) : asking.person
  const maySee = holder === asking.person || othersOf(asking).includes(holder)
  return maySee ? holder : refuse('You may not see the talent card of this employee.')
}

/** The last five financial years, as far as the person was here. */
function yearsOf(company: Company, { joined }: Person) {
  // Runs from the oldest year to the running one: in 2024, somebody who joined in the financial
  // year 2022 gets 2022, 2023 and 2024. The rating history relies on the running year being last.
  const { year } = financialYear(todayOf(company))
  return [4, 3, 2, 1, 0].map(back => year - back).filter(one => one >= financialYear(joined).year)
}

/**
 * Frequency ids are places counted from 1. A cycle without frequencies sends null, not an empty
 * list.
 */
const cycle = (assessmentYearId: number, name: string, apTemplateId: number, frequencies: string[]) => ({
  assessmentYearId,
  assessmentYearName: name,
  apTemplateId,
  frequencies: frequencies.length
    ? frequencies.map((frequencyCode, index) => ({ frequencyCodeId: index + 1, frequencyCode }))
    : null,
})

function sentCycles(company: Company) {
  // Companies of the third generation have cycles with their own frequencies. For the others,
  // three cycles are built from the policies of this, the last and the next year.
  if (generationOf(company) === 'third')
    return cyclesOf(company).map(one => cycle(one.id, one.name, one.templateId, one.frequencies))
  // 'Whole year' must stay first to get id 1, the only one for which getEmployeeCompetency sends
  // ratings.
  const frequencies = { this: ['Whole year', 'Second half'], last: ['Whole year'], next: [] }
  return (['this', 'last', 'next'] as const).map(when => {
    const policy = policyOf(company, when)
    return cycle(policy.id, policy.name, templatesOf(policy)[0].id, frequencies[when])
  })
}

/**
 * Changes the flags of the company's people in place and leaves their other flags alone.
 */
export const setUp: Answers['setUp'] = ({ code, people }) => {
  if (code === 'NEXT')
    for (const { flags } of people) Object.assign(flags, { talentDescription: 'My Career' })
}

export const microService: Answers['microService'] = {
  getTalentProfileData(asking) {
    const { company, query } = asking
    // This request spells the key EmployeeCode, while holderOf reads employeeCode by itself, so
    // the code is handed over.
    const holder = holderOf(asking, query.EmployeeCode)
    return {
      employeeCode: holder.code,
      employeeName: nameOf(holder),
      employeePhoto: holder.photo || null,
      positionCode: (company.code === 'AMBRA' && positionHeldBy(company, holder.code)?.code) || null,
      attributetypeUnitdescription: [
        { attributeType: 'Department', attributeTypeUnitDescription: holder.department },
        { attributeType: 'Designation', attributeTypeUnitDescription: holder.designation },
        { attributeType: 'Grade', attributeTypeUnitDescription: null },
      ],
      team: { directReportees: reportsOf(company, holder).length },
    }
  },

  getTalentCardConfiguration: ({ company }) => ({ selfRatingVisible: company.code === 'NEXT' ? '0' : '1' }),

  getTalentContacts(asking) {
    const { searchTerm = '', pageIndex, pageSize } = asking.query
    // Pages count from 1: page 2 with a size of 10 takes the rows from 10 up to, but not
    // including, 20.
    const [page, size] = [Number(pageIndex), Number(pageSize)]
    return othersOf(asking)
      .filter(one => `${nameOf(one)} ${one.code}`.toLowerCase().includes(searchTerm.toLowerCase()))
      .slice((page - 1) * size, page * size)
      .map(one => ({
        employeeCode: one.code,
        firstName: one.firstName,
        lastName: one.lastName,
        designation: one.designation,
        employeePhoto: one.photo || null,
      }))
  },

  /** The running year isn't rated yet, and the bank gives its grades in the role appraisal. */
  getOverAllRatingHistory(asking) {
    const holder = holderOf(asking)
    // The rating follows from person and year, so it stays the same on each call. It runs from 3
    // to 4.5 in steps of a half: a sum of 3023 leaves 3 after % 4, and 3 + 3 / 2 is 4.5.
    return yearsOf(asking.company, holder).map((year, index, years) => ({
      year: yearName(year),
      rating:
        index === years.length - 1 || asking.company.code === 'AMBRA'
          ? null
          : 3 + ((idOf(holder) + year) % 4) / 2,
    }))
  },

  getAnnualSalaryData(asking) {
    const holder = holderOf(asking)
    // The salary goes out as text with two decimals, 1200000 as '1200000.00'.
    return yearsOf(asking.company, holder).map(year => ({
      year: yearName(year),
      annualSalary: grossOf(holder, year).toFixed(2),
    }))
  },

  getEmployeeEventHistory(asking) {
    const holder = holderOf(asking)
    const { joined } = holder
    const year = Number(joined.slice(0, 4))
    // Each promotion shows the designation held on that very day, so postOn must already count the
    // day as part of the new post.
    const promotions = promotionsOf(asking.company, holder).map(
      day => ['Promotion', day, `Became ${postOn(holder, day).designation}`] as const,
    )
    // Nothing is sorted here: the newest event comes first because promotionsOf starts with the
    // latest day and joining stands last. Confirmation is on 1 April of the year after joining, so
    // 2021-08-16 gives 2022-04-01.
    const events = [
      ...promotions,
      ['Confirmation', `${year + 1}-04-01`, null],
      ['Joining', joined, `Joined ${postOn(holder, joined).department}`],
    ] as const
    // Leaves out what is still to come, such as the confirmation of somebody new. Days written as
    // YYYY-MM-DD compare correctly as text.
    return events
      .filter(([, day]) => day <= todayOf(asking.company))
      .map(([eventName, day, description]) => ({ eventName, effectiveDate: `${day}T00:00:00`, description }))
  },

  getTalentLearningDetails: asking => ({ courses: planOf(asking.company, holderOf(asking)) }),

  // The cycles don't depend on the holder; holderOf is called for its refusal, and the person it
  // returns just lets && go on.
  getEmployeeAssessmentYear: asking => holderOf(asking) && sentCycles(asking.company),

  /** Competencies are assessed for the whole year only. */
  getEmployeeCompetency(asking) {
    const holder = holderOf(asking)
    const { AssessmentYearId, FrequencyId } = asking.query
    if (FrequencyId !== '1') return { competencies: null }
    // Uses the managers' ratings where there are any. Otherwise a steady value from 2 to 5 is
    // worked out from person, competency and year: a sum of 10 leaves 2 after % 4 and gives 4.
    const ratingOf =
      managersRatings(asking, holder, AssessmentYearId) ??
      ((id: number) => 2 + ((idOf(holder) + id + Number(AssessmentYearId)) % 4))
    return {
      competencies: competencies.map(({ id, name, about }) => {
        const rating = ratingOf(id)
        // Rating 1 is the first entry of the legend. An empty rating is passed on as the name too,
        // so the legend isn't read at a wrong place.
        return {
          competencyName: name,
          competencyDescription: about,
          rating,
          ratingName: rating && legend[rating - 1]!.RatingName,
          ratingCount: legend.length,
        }
      }),
    }
  },
}
