/*
 * Asks the core service about an employee's children: their names, their schooling, their number
 * and the balance left to claim. All four requests go through `ask`, which adds the login and the
 * shared fields and reads the answer from `Table1`. Names can be asked for with the relation
 * alone, whereas the other three questions also need the `FamilyID` of one child.
 */
import { type Day, writeDay } from '#base/days'
import { loginFields } from '#base/identity'
import { first, inside, map, type Read, type Reader, record, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { type Asked, coreService } from '#server/servers'
import { amount } from '#ui/money'
import type { TypeAndSubType } from './request'
import type { ClaimYear } from './year'

export interface RelationQuestion extends TypeAndSubType {
  FamilyRelationID: string
  Year: ClaimYear
}

interface ChildQuestion extends RelationQuestion {
  FamilyID: string
}

/**
 * The order of the spreads decides which value wins. The shared fields and the login come after
 * the question and override its keys of the same name, while `asked` comes last and can replace
 * `zeroIsNone`. The callers below put their defaults before `...question`, so there the question
 * wins.
 */
const ask = <Key extends string, T, Wanted>(
  key: Key,
  question: object,
  table: Reader<T, Wanted>,
  asked?: Asked,
) =>
  coreService.post(
    key,
    { ...question, GetAllFieldConfig: '1', IsDelete: 1, ...loginFields() },
    inside('Table1', table),
    { zeroIsNone: true, ...asked },
  )

const dependant = record({ DependentName: text, FamilyId: text })

export const getChildName = (question: RelationQuestion) =>
  ask('claim_child_name', { ClaimRequestID: 0, ...question }, rowsWith('DependentName', dependant))

const education = record({
  DateOfBirth: day('DD/MM/YYYY'),
  CurriculumID: text,
  CurriculumName: text,
  SchoolID: text,
  SchoolName: text,
  GradeID: text,
  GradeName: text,
  PrimarySecondaryID: text,
  PrimarySecondaryName: text,
})
export type Education = Read<typeof education>

export const getChildData = (question: ChildQuestion, asked?: Asked) =>
  ask('claim_get_educational_detail', question, first(education), asked)

/** Which of the employee's children this one is. */
export const getChildNumber = (question: ChildQuestion, asked?: Asked) =>
  ask(
    'claim_get_child_number',
    { CategoryID: '0', ClaimID: '0', ClaimRequestID: 0, ...question },
    map(first(record({ ChildNumber: text })), row => row?.ChildNumber ?? ''),
    asked,
  )

/** What can still be claimed for the child; nothing where that is used up. */
export const getEduBalanceAmount = (
  question: ChildQuestion & { NoOfChildID: string; PrimarySecondary: string },
  claimDate?: Day,
  asked?: Asked,
) =>
  ask(
    'claim_get_edu_bal_amount',
    { CombinationID: 0, ClaimDate: writeDay(claimDate, 'MM/DD/YYYY'), FromDate: '', ToDate: '', ...question },
    map(first(record({ BalanceAmount: amount })), row => row?.BalanceAmount),
    asked,
  )
