/*
 * Answers the investment declaration screen: it puts together the sections, amounts, lenders,
 * proofs and tax figures of a person's current year, and takes a new declaration. Reading works at
 * any time through yearOf, while submitDeclaration goes through yearToChange, which refuses
 * outside the window. Both reach the same stored year, so a submitted declaration shows at the
 * next read.
 */
import { writeDay } from '#base/days'
import { nameOf, type Person } from '#suite/company'
import { inPart } from '#suite/sent'
import { type Answers, refuse } from '#suite/suite'
import { computationOf, panOf, thisYear, yearName } from '../payroll'
import { regimeOf } from '../regimes'
import {
  allTypes,
  findType,
  type InvestmentType,
  isClosedTo,
  optionsOf,
  type Section,
  sections,
} from './sections'
import {
  declaredIn,
  type Entry,
  figuresIn,
  statusOf,
  submittedIn,
  windowOf,
  type Year,
  yearOf,
  yearToChange,
} from './years'

/**
 * Joins the fixed description of a type with what the person entered for it. A computed type such
 * as 46 gets FieldType "F" and its formula; one that is closed to the person, such as 61 for
 * E1002, gets "z" and the Formula "1".
 */
function typeRecord(type: InvestmentType, SectionId: number, year: Year, person: Person) {
  const isClosed = isClosedTo(type, person)
  return {
    InvestmentTypeId: type.id,
    SectionId,
    InvestmentDesc: type.name,
    Invest_Type_Code: type.code,
    FieldType: type.formula ? 'F' : isClosed ? 'z' : null,
    Formula: isClosed ? '1' : (type.formula ?? null),
    LimitPanCompulsory: !!type.payee,
    LenderForm: type.payee === 'lender' ? '1' : '0',
    DeclaredAmount: year.amounts[type.id] ?? null,
    MaxLimit: type.max ?? null,
    OptionNo: year.options[type.id] ?? null,
    OptionsList: type.options ? optionsOf(type) : null,
  }
}

function sectionRecord(section: Section, year: Year, person: Person) {
  // Saved proofs that are in no batch don't count, nor do rejected batches. Comparing sections by
  // identity works because allTypes holds the very objects of the sections list.
  const submitted = submittedIn(year).filter(entry => findType(entry.InvestmentTypeId)?.section === section)
  // Gives text with two decimals. In the sample year, section 1 has 5,000 + 10,000 + 15,000 +
  // 12,000 + 20,000 submitted, so "62000.00", and 9,000 + 20,000 verified, so "29000.00".
  const total = (amountOf: (entry: Entry) => number) =>
    submitted.reduce((sum, entry) => sum + amountOf(entry), 0).toFixed(2)
  return {
    SectionId: section.id,
    SectionName: section.name,
    SectionTentativeLimit: section.limit ?? null,
    totalDeclaredValue: declaredIn(year, section) || null,
    totalSubmittedValue: submitted.length ? total(entry => figuresIn(entry)[0]!) : null,
    totalVerifiedValue: submitted.length ? total(entry => Number(entry.VerifiedAmount ?? 0)) : null,
    investmentTypes: section.types.map(type => typeRecord(type, section.id, year, person)),
  }
}

/**
 * Needs an entry of a known type, which entryIn makes sure of before it stores one.
 */
const entryRecord = (entry: Entry) =>
  inPart({ ...entry, InvestmentName: findType(entry.InvestmentTypeId)!.name })

/** A type's lenders come as one text for each field, with "^" between their values. */
function lendersIn({ InvestmentTypeId, ...sent }: Record<string, unknown>) {
  // A row without a lender's name brings no lenders.
  if (!sent.LenderName) return []
  const lists = Object.entries(sent)
    .filter(([name]) => /^([A-G]|Lender\w+|LAmount)$/.test(name))
    .map(([name, values]) => [name, String(values).split('^')] as const)
  // LenderName was checked above, so there is at least one list. "X^Y" as names with "100^" as
  // amounts gives two lenders, the second with null as its amount.
  const { length } = lists[0]![1]
  // Values belong together by their place, so a shorter list would leave it open whose value is
  // absent.
  if (lists.some(([, values]) => values.length !== length)) refuse('The lists of lenders differ in length.')
  return Array.from({ length }, (_, at) => ({
    InvestmentTypeId,
    ...Object.fromEntries(lists.map(([name, values]) => [name, values[at] || null])),
  }))
}

export const investment: Answers['investment'] = {
  getInvestmentDeclarationData({ company, person }) {
    const year = yearOf(company, person)
    const { taxable, total } = computationOf(company, person, thisYear(company))
    // A batch counts as submitted on the date of its first step, and types with a formula are left
    // out of the drop-down list.
    return {
      collectionData: sections.map(section => sectionRecord(section, year, person)),
      EmployeeDetails: {
        EmpName: nameOf(person),
        PanNo: panOf(person),
        Tax: total,
        NetSal: taxable,
        FinYear: yearName(thisYear(company)),
      },
      Lenders: year.lenders.map(inPart),
      form12B: year.landlord ?? '',
      allInvestmentTypesForDropDown: allTypes
        .filter(type => !type.formula)
        .map(({ id, name, section }) => ({
          InvestmentName: name,
          InvestmentTypeId: id,
          SectionId: section.id,
        })),
      savedProofEntry: year.saved.map(entryRecord),
      Batches: year.batches.map(batch => ({
        BatchNo: batch.BatchNo,
        Status: statusOf(batch),
        SubmittedOn: batch.History[0]!.Date,
        Entries: batch.Entries.map(entryRecord),
      })),
      isNewTaxRegime: regimeOf(company, person) === 'New' ? '1' : '0',
      proofSubmissionMessage:
        person.code === 'E1003'
          ? 'You have chosen the new tax regime, so Payroll needs no proofs from you.'
          : null,
    }
  },

  getCheckPeriod({ company }) {
    const { from, to } = windowOf(company)
    return {
      FromDate: writeDay(from, 'DD/MM/YYYY'),
      ToDate: writeDay(to, 'DD/MM/YYYY'),
    }
  },

  submitDeclaration({ company, person, body }) {
    const year = yearToChange(company, person)
    const { LandlordName, LandlordAddress, LandlordPan } = body
    const rows: Record<string, unknown>[] = body.Declarations ?? []
    // One bad row refuses the whole declaration before anything is changed. An amount may be
    // absent, empty or negative, but "12.5" is refused.
    if (
      !rows.length ||
      rows.some(row => !findType(row.InvestmentTypeId) || !/^-?\d*$/.test(String(row.DeclaredAmount ?? '')))
    )
      refuse('The declaration could not be read.')
    // What a row leaves out stays as it was.
    const numbers = (name: string, before: Year['amounts']) => {
      const sent = rows.filter(row => name in row)
      // A row that holds the field but leaves it empty clears the value. With 36,000 for type 11
      // and 50,000 for type 12 before, sending "40000" and "" gives 40,000 and null.
      const values = sent.map(row => [row.InvestmentTypeId, row[name] ? Number(row[name]) : null])
      return { ...before, ...Object.fromEntries(values) }
    }
    // Changes the stored object in place, so its proofs, batches and counter stay. Unlike amounts
    // and options, lenders and landlord are replaced whole: a declaration without them removes
    // them.
    Object.assign(year, {
      lenders: rows.flatMap(lendersIn),
      amounts: numbers('DeclaredAmount', year.amounts),
      options: numbers('OptionNo', year.options),
      landlord: LandlordName ? { LandlordName, LandlordAddress, LandlordPan } : undefined,
    })
    return { Message: 'The declaration is submitted.' }
  },
}
