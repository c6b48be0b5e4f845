/*
 * Answers a person's questions about their own transactions under the care policies: which
 * policies apply, a searchable list, full details, and PDF forms and receipts. The transactions
 * come from the records module, looked up for the person who asks, and nothing here changes them.
 * Forms and receipts share one path: find the transaction, check that it qualifies, then let
 * `document` put the common heading lines before the special ones.
 */
import { writeDay } from '#base/days'
import { pageOf, paperOf, rupees } from '#suite/bank/papers'
import { type Answers, type Asking, good, refuse } from '#suite/suite'
import { assist, calendarOf, care, elite, openYearsOf, type Policy, policiesOf } from './offers'
import {
  fullDetailOf,
  ownTransaction,
  ownTransactions,
  planOf,
  type Stored,
  statusOf,
  summaryOf,
  yearsLeft,
} from './records'

function document(asking: Asking, stored: Stored, kind: string, lines: string[]) {
  const { detail } = fullDetailOf(asking.company, stored)
  return paperOf(asking, `${detail.policyName} ${kind}`, stored.id, [
    `Transaction ${stored.id}, ${detail.calenderDescription}`,
    `Member: ${detail.memberName}`,
    `Premium: ${rupees(planOf(stored)?.payablePremium)}, from account ${detail.accountNumber}`,
    ...lines,
  ])
}

/**
 * Makes the handler for one policy's form. Policies are compared as objects, so the one passed in
 * must be the very object that the stored transaction points to; a copy with the same id would be
 * refused.
 */
const formOf = (policy: Policy) => (asking: Asking) => {
  const stored = ownTransaction(asking, asking.query.TransactionId)
  if (stored.policy !== policy) refuse('This transaction belongs to another policy.')
  const { detail, dependents, plans, address } = fullDetailOf(asking.company, stored)
  return document(asking, stored, 'form', [
    `Plan: ${plans?.[0]?.planName ?? '-'}, insuring ${rupees(plans?.[0]?.sumInsured)}`,
    `Covered: ${dependents.map(({ name }) => name).join(', ')}`,
    `Nominee: ${detail.nomineeName}, ${detail.nomineeRelationship}`,
    `Address: ${address.userinputaddressline}, ${address.alternateCity} ${address.alternatePinCode}`,
    ...(detail.vendorName ? [`E-pharmacy: ${detail.vendorName}`] : []),
  ])
}

/**
 * The four fields are searched as one text, ignoring case, so part of an id is enough: "12" also
 * finds transaction 312.
 */
function isFound(stored: Stored, searched: string) {
  const { transactionId, policyName, calenderDescription, transactionStatusValue } = summaryOf(stored)
  const text = `${transactionId} ${policyName} ${calenderDescription} ${transactionStatusValue}`
  return text.toLowerCase().includes(searched.toLowerCase())
}

export const microService: Answers['microService'] = {
  getApplicablePolicy: asking =>
    policiesOf(asking.company, asking.person).map(policy => {
      const { policyId, policyCode, policyName } = policy
      const years = openYearsOf(asking, policy)
      // Transactions of years that are no longer open are left out, so an old one doesn't show as
      // the policy's current state.
      const own = ownTransactions(asking).filter(one => one.policy === policy && years.includes(one.year))
      // A draft goes before the others, whatever its place in the list. With neither, `latest` is
      // undefined and the answer carries id 0 and nulls.
      const latest = own.find(({ status }) => status === 'Draft') ?? own[0]
      return {
        policyId,
        policyCode,
        policyName,
        calenderDescription:
          yearsLeft(asking, policy)
            .map(year => calendarOf(year).calenderDescription)
            .join(', ') || null,
        ...(latest
          ? { ...statusOf(latest), transactionCalender: calendarOf(latest.year).calenderDescription }
          : {
              transactionId: 0,
              transactionStatus: null,
              transactionStatusValue: null,
              transactionCalender: null,
            }),
      }
    }),

  getLatestApprovedTransactions: asking =>
    [care, assist, elite].flatMap(policy => {
      // A policy without an approved transaction adds no row, because `flatMap` drops the empty
      // array.
      const latest = ownTransactions(asking).find(one => one.policy === policy && one.status === 'Approved')
      return latest ? [{ ...summaryOf(latest), ...planOf(latest)! }] : []
    }),

  getPolicyWiseTransaction(asking) {
    const { SearchText, PolicyId } = asking.query
    // A search text takes the place of the policy filter, so it looks through the transactions of
    // every policy; an empty one falls back to `PolicyId`.
    const found = ownTransactions(asking).filter(one =>
      SearchText ? isFound(one, SearchText) : one.policy.policyId === Number(PolicyId),
    )
    const policyDetailList = pageOf(found, asking.query).map(one => ({
      ...summaryOf(one),
      payablePremium: planOf(one)?.payablePremium ?? null,
    }))
    // The total counts what was found before paging, so the client can work out the number of
    // pages.
    return good({ policyDetailList }, { totalCount: found.length })
  },

  fullTransactionDetail: asking =>
    fullDetailOf(asking.company, ownTransaction(asking, asking.query.TransactionId)),

  getAssistPolicyForm: formOf(assist),
  getCarePolicyForm: formOf(care),
  getElitePolicyForm: formOf(elite),

  getPolicyReceipt(asking) {
    const stored = ownTransaction(asking, asking.query.TransactionId)
    // This has to come before the paper is made, which prints the day of payment.
    if (stored.status === 'Draft') refuse('A draft has no receipt.')
    return document(asking, stored, 'receipt', [
      `Paid on ${writeDay(stored.paid, 'D MMM YYYY')}`,
      `Status: ${stored.status}`,
    ])
  },
}
