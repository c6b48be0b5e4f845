import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { alert, tell } from '#frame/popups'
import type { Asked } from '#server/servers'
import type { Choice } from '#ui/choices'
import {
  type Education,
  getChildData,
  getChildName,
  getChildNumber,
  getEduBalanceAmount,
  type RelationQuestion,
} from '../core/children.server'
import type { ClaimLists } from '../core/fieldControls'
import { decimals } from '../core/money'
import type { Voucher } from '../core/vouchers'

/** What a voucher keeps of its child beside the fields on show; the last is what was left for it. */
export const childCells = ['FamilyID', 'ChildNumber', 'eduEligibility']

const schooling = ['DateOfBirth', 'Curriculum', 'School', 'EduGrade', 'PrimarySecondary']

/** All that goes with the child. */
export const noChild: Voucher = Object.fromEntries(
  ['ChildNameEducation', ...childCells, ...schooling].map(key => [key, '']),
)

export interface ChildChoice extends Choice {
  familyId: string
}

/** The children of a relation, each `isDisabled` where one of the other vouchers has it already. */
export async function childChoices(question: RelationQuestion, others: Voucher[]): Promise<ChildChoice[]> {
  const taken = others.map(({ ChildNameEducation }) => ChildNameEducation)
  return (await getChildName(question)).map(({ DependentName, FamilyId }) => ({
    value: DependentName,
    label: DependentName,
    familyId: FamilyId,
    isDisabled: taken.includes(DependentName) || taken.includes(FamilyId),
  }))
}

/** Each of these lists holds only what the child's record says. */
export function schoolingLists(record?: Education): ClaimLists {
  const only = (value = '', label = '') => (value ? [{ value, label }] : [])
  return {
    Curriculum: only(record?.CurriculumID, record?.CurriculumName),
    School: only(record?.SchoolID, record?.SchoolName),
    EduGrade: only(record?.GradeID, record?.GradeName),
    PrimarySecondary: only(record?.PrimarySecondaryID, record?.PrimarySecondaryName),
  }
}

export const askForBillDate = () => void tell('Please select Bill Date first.')

/** The record, the number and the balance of a chosen child; nothing, after saying why, for one without a balance. */
export async function readChild(
  relation: RelationQuestion,
  child: ChildChoice,
  claimDate?: string,
  asked?: Asked,
) {
  const question = { ...relation, FamilyID: child.familyId }
  const [record, ChildNumber] = await Promise.all([
    getChildData(question, asked),
    getChildNumber(question, asked),
  ])
  const PrimarySecondary = record?.PrimarySecondaryID ?? ''
  const balance = await getEduBalanceAmount(
    { ...question, NoOfChildID: ChildNumber, PrimarySecondary },
    claimDate,
    asked,
  )
  if (!balance) {
    const reason = t('Or you have availed max eligibility, please contact system administrator')
    return void alert({
      title: t(textMessages.messageTitle.ohSnapTitle),
      message: `${t('Eligibility does not exist for')} ${child.label} ${reason}`,
    })
  }
  const eduEligibility = balance.toFixed(decimals())
  const values: Voucher = {
    eduEligibility,
    ChildNameEducation: child.label,
    FamilyID: child.familyId,
    ChildNumber,
    DateOfBirth: record?.DateOfBirth,
    Curriculum: record?.CurriculumID,
    School: record?.SchoolID,
    EduGrade: record?.GradeID,
    PrimarySecondary,
  }
  return { values, lists: schoolingLists(record), balance: eduEligibility }
}
