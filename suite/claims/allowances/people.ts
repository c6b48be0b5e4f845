/*
 * Turns a person's code into the number an approver is looked up by, and answers the lookup of an
 * employee's post and units. The approvals use the number; the lookup itself gives the full code.
 */
import { unitOf } from '#suite/attributes'
import { digitsOf, nameOf, type Person } from '#suite/company'
import type { Answers } from '#suite/suite'
import { claimantOf } from '../store'

/**
 * Keeps codes with equal digits apart: the letter's digit replaces the first digit of the code. A
 * letter that isn't listed adds nothing, which leaves the remaining digits alone.
 */
const firstDigits: Record<string, number> = { E: 1, M: 5, P: 7, H: 9 }

/** The number by which an approver finds a colleague: E1001 has 1001, M1001 5001 and H1001 9001. */
export const pfIndexOf = ({ code }: Person) =>
  Number(`${firstDigits[code[0]!] ?? ''}${digitsOf({ code }).slice(1)}`)

export const microService: Answers['microService'] = {
  getEmployeeAttributeAndSubAttribute({ company, person: asker, query }) {
    const person = claimantOf(company, asker, query.employeeCode)
    // A unit the person doesn't have becomes null, which also lets Cadre fall through from the
    // officers' unit to the clerical one.
    const unit = (code: string) => unitOf(company, person, code)?.name ?? null
    return [
      {
        PFIndexNo: person.code,
        EmployeeName: nameOf(person),
        Designation: person.designation,
        Company: company.name,
        Circle: unit('Circle'),
        PayrollArea: 'West',
        Cadre: unit('OfficerCadre') ?? unit('ClericalCadre'),
        Area: unit('Branch'),
        Job: null,
      },
    ]
  },
}
