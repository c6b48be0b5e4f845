/*
 * Answers the child education form: which children a person has, their schooling, and how much can
 * still be claimed for each. All of it rests on one list of children, which is fixed for E1001 and
 * drawn from the profile for others. A child is looked up in that person's list only, so an id
 * from another family is refused.
 */
import { ageOf, writeDay } from '#base/days'
import { todayOf } from '#suite/calendar'
import type { Company, Person } from '#suite/company'
import { membersOf } from '#suite/profile/records/family'
import { type Answers, type Asking, refuse } from '#suite/suite'
import { sum } from '#ui/money'
import { catalogueOf } from './catalogue'
import { countingClaims, totalOf, yearOf } from './store'

/**
 * The position gives the relation's number: 0 + 1 = 1 for a son, 1 + 1 = 2 for a daughter, as in
 * the fixed list below.
 */
const relations = ['Son', 'Daughter']

const children = [
  { id: 9101, relation: 1, name: 'Aditya Nair', born: '05/04/2015', grade: 6, allowance: 12_000 },
  { id: 9102, relation: 1, name: 'Rohan Nair', born: '21/09/2018', grade: 3, allowance: 9500.5 },
  { id: 9103, relation: 2, name: 'Diya Nair', born: '02/11/2020', grade: 1, allowance: 0 },
]

/** In the bank she has only the first and the last; other people's are those of their profile. */
const childrenOf = ({ company, person }: Pick<Asking, 'company' | 'person'>) =>
  person.code === 'E1001'
    ? children.filter(({ id }) => company.code !== 'AMBRA' || id !== 9102)
    : membersOf(company, person)
        .filter(({ relation }) => relations.includes(relation))
        .map(({ id, name, relation, born }) => ({
          id: 9200 + id,
          relation: relations.indexOf(relation) + 1,
          name,
          born: writeDay(born, 'DD/MM/YYYY'),
          grade: Math.min(12, ageOf(born, todayOf(company)) - 5),
          allowance: 12_000,
        }))

const childOf = (asking: Pick<Asking, 'company' | 'person'>, id: unknown) =>
  childrenOf(asking).find(child => child.id === Number(id)) ??
  refuse('This child is not among your dependants.')

/** What can still be claimed for a child in a claim year. */
export function childBalance(company: Company, person: Person, familyId: unknown, year: number) {
  const { id, allowance } = childOf({ company, person }, familyId)
  // All claim types are searched, because the allowance belongs to the child and not to a type.
  // Vouchers without a `FamilyID` drop out, as its number equals no child's id.
  const vouchers = catalogueOf(company)
    .flatMap(type => countingClaims(company, person.code, type))
    .filter(claim => claim.year === year)
    .flatMap(claim => claim.vouchers.filter(({ FamilyID }) => Number(FamilyID) === id))
  // An allowance of 9500.5 with 4000 claimed leaves 5500.5. The result may fall below zero;
  // callers have to allow for that.
  return sum([allowance]).minus(totalOf({ vouchers }))
}

const asked = (asking: Asking) => childOf(asking, asking.body.FamilyID)

export const core: Answers['core'] = {
  claim_child_name: ({ company, person, body }) => ({
    Table1: childrenOf({ company, person })
      .filter(({ relation }) => relation === Number(body.FamilyRelationID))
      .map(({ id, name }) => ({ DependentName: name, FamilyId: id })),
  }),
  claim_get_educational_detail(asking) {
    const { born, grade } = asked(asking)
    // Class 6 is the first secondary one. For children from a profile the class is the age less 5,
    // at most 12, so one aged 10 is in class 5 and still in primary.
    const level = grade > 5 ? { id: 2, name: 'Secondary' } : { id: 1, name: 'Primary' }
    return {
      Table1: [
        {
          DateOfBirth: `${born} 00:00:00`,
          CurriculumID: 1,
          CurriculumName: 'State board',
          SchoolID: 14,
          SchoolName: "St Anne's School",
          GradeID: grade,
          GradeName: `Class ${grade}`,
          PrimarySecondaryID: level.id,
          PrimarySecondaryName: level.name,
        },
      ],
    }
  },
  claim_get_child_number: asking => ({
    Table1: [{ ChildNumber: childrenOf(asking).indexOf(asked(asking)) + 1 }],
  }),
  claim_get_edu_bal_amount({ company, person, body }) {
    const left = childBalance(company, person, body.FamilyID, yearOf(company, body.Year))
    // A used-up allowance is told by an empty table, not by a balance of 0.
    return { Table1: left.gt(0) ? [{ BalanceAmount: left.toNumber() }] : [] }
  },
}
