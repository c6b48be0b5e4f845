/*
 * Turns a transaction into headed groups of label and value pairs. The values are gathered first
 * as plain text, and only then does each group become a section, so that an empty group can be
 * left out along with its heading. The date pairs and the section helper are exported for other
 * views to lay out their facts in the same way.
 */
import { html, nothing, type TemplateResult, t } from '#frame/view'
import { dayText } from '#ui/dayName'
import { facts } from '#ui/facts'
import { getAmountInrFraction, money } from '#ui/money'
import { section } from '#ui/section'
import type { PolicyDependant, PolicyTransaction, TransactionRow } from './transactions.server'

/** Values under a heading: on a card where they stand on a page, bare in a sheet. */
export const factGroup = (title: string, content: TemplateResult, isOnPage = false) =>
  section({ title: t(title) }, isOnPage ? html`<div class="card card-body">${content}</div>` : content)

/**
 * Needs only the two dates, so a list row and a full detail both fit.
 */
export const dateFacts = (of: Pick<TransactionRow, 'dateOfJoining' | 'dateofLeaving'>) => ({
  'Date of joining': dayText(of.dateOfJoining),
  'Date of leaving': dayText(of.dateofLeaving),
})

/**
 * The '-' counts as a value below, so a dependant without a name still keeps the group visible.
 */
const covered = ({ name, relation }: PolicyDependant) => [relation || 'Dependant', name || '-']

/** All that an enrolment holds, to read. */
export function transactionFacts(
  { detail, dependents, plans, address }: PolicyTransaction,
  isOnPage = false,
) {
  // Only the first plan is shown. With an empty list it is undefined, hence the optional reads.
  const [plan] = plans
  const groups: Record<string, string[][]> = {
    Cover: Object.entries({
      Member: detail.memberName,
      'Enrolment year': detail.calenderDescription,
      ...dateFacts(detail),
      Plan: plan?.planName ?? '',
      'Sum insured': money(plan?.sumInsured),
      Premium: getAmountInrFraction(plan?.payablePremium),
      'Account number': detail.accountNumber,
      'E-pharmacy vendor': detail.vendorName,
      Category: detail.categoryDescription,
    }),
    'Who is covered': dependents.map(covered),
    Nominee: Object.entries({ Name: detail.nomineeName, Relation: detail.nomineeRelationship }),
    Employment: Object.entries({
      'Your employer': detail.nameOfEmployerSelf,
      'Your medical benefits': detail.benefitsAvailableSelf,
      "Spouse's employer": detail.nameOfEmployerSpouse,
      "Spouse's medical benefits": detail.benefitsAvailableSpouse,
    }),
    'Address for this policy': Object.entries({
      Address: address.userinputaddressline,
      City: address.alternateCity,
      State: address.alternateState,
      Country: address.alternateCountry,
      'PIN code': address.alternatePinCode,
      'Alternate mobile number': address.userinputAlternateMobileNo,
    }),
  }
  // A nominee with neither name nor relation gives two empty values, so "Nominee" disappears; an
  // empty list of dependants drops its group too, as `some` is false for it.
  return html`${Object.entries(groups).map(([title, values]) =>
    values.some(([, value]) => value)
      ? factGroup(title, facts(values, { isInPairs: true }), isOnPage)
      : nothing,
  )}`
}
