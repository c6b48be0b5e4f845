/*
 * Asks the servers for policy transactions and describes how each reply is read. A list page gives
 * short rows, from which a transaction's id leads to the full detail, the form and the receipt.
 * The account number and policy id in that detail lead on to the branch. The exported types are
 * derived from the readers, so what is read and what the views may use can't drift apart.
 */
import { dataIn, recordId } from '#features/bank/schemeReplies'
import { schemeService } from '#features/bank/schemeService'
import { serverFile } from '#features/bank/serverFile'
import { first, type Id, inside, list, number, type Read, record, reply, rowsWith, text } from '#server/read'
import { day } from '#server/readDates'
import { quiet } from '#server/servers'
import { amount } from '#ui/money'
import { branchProperties } from '../branchProperties'
import { policyCode, status } from '../replies'

/**
 * Shared by the list rows and the full detail, so that the badge, the title and the date facts
 * work with either.
 */
const summary = {
  transactionId: recordId,
  policyCode,
  policyName: text,
  calenderDescription: text,
  transactionStatus: status,
  transactionStatusValue: text,
  dateOfJoining: day('YYYY-MM-DD'),
  dateofLeaving: day('YYYY-MM-DD'),
}

/**
 * The premium stands on the row itself here; in the full detail it belongs to a plan.
 */
const rows = rowsWith('transactionId', record({ ...summary, payablePremium: amount }))
export type TransactionRow = Read<typeof rows>[number]

/**
 * The request and the pager share this size. If they differed, a full page could no longer be told
 * from the last one.
 */
export const policyPaging = { size: 10, first: 1 }

/**
 * A search takes the policy's place: it finds the transactions of all. A full page may be followed by another,
 * whatever the reply's `totalCount` counts.
 */
export const getPolicyWiseTransaction = (SearchText: string, PolicyId: number, PageIndex: number) =>
  schemeService.get(
    'getPolicyWiseTransaction',
    { ...(SearchText ? { SearchText } : { PolicyId }), PageIndex, PageSize: policyPaging.size },
    inside('policyDetailList', rows),
    { ...quiet, anyCode: true },
  )

export const dependant = record({ familyId: text, name: text, relation: text })
export type PolicyDependant = Read<typeof dependant>

export const plan = record({ planId: text, planName: text, sumInsured: amount, payablePremium: amount })
export type PolicyPlan = Read<typeof plan>

/**
 * Names are spelled as the server sends them, 'calenderDescription' among them; correcting one
 * here would leave its field unread.
 */
const transaction = record({
  detail: record({
    ...summary,
    policyId: number,
    calenderId: number,
    memberName: text,
    accountNumber: text,
    vendorId: text,
    vendorName: text,
    categoryId: text,
    categoryDescription: text,
    nomineeName: text,
    nomineeRelationship: text,
    nameOfEmployerSelf: text,
    benefitsAvailableSelf: text,
    nameOfEmployerSpouse: text,
    benefitsAvailableSpouse: text,
  }),
  dependents: list(dependant),
  plans: list(plan),
  address: record({
    userinputaddressline: text,
    alternateCountry: text,
    alternateCountryId: text,
    alternateState: text,
    alternateStateId: text,
    alternateCity: text,
    alternateCityId: text,
    alternatePinCode: text,
    userinputAlternateMobileNo: text,
  }),
})
export type PolicyTransaction = Read<typeof transaction>

export const getFullTransactionDetails = (TransactionId: Id) =>
  dataIn(
    schemeService.get('fullTransactionDetail', { TransactionId }, reply(first(transaction)), {
      ...quiet,
      anyCode: true,
    }),
  )

const account = record({ branchDetail: record({ masterProperties: branchProperties }) })

/** Of the branch that keeps the account. */
export async function getMasterProperties(AccountNumber: string, PolicyId: number | undefined) {
  // Unlike the requests for transactions, this one doesn't pass `anyCode`: a reply with code 2
  // fails, and its message is shown in place of the branch.
  const { branchDetail } = await schemeService.get(
    'getAccountDetail',
    { PolicyId, AccountNumber },
    account,
    quiet,
  )
  return branchDetail.masterProperties
}

/**
 * The key differs by policy and comes from `policyCodes`, while one request serves the receipts of
 * all policies.
 */
export const getPolicyForm = (key: string, TransactionId: Id) =>
  schemeService.get(key, { TransactionId }, serverFile)

export const getPolicyReceipt = (TransactionId: Id) =>
  schemeService.get('getPolicyReceipt', { TransactionId }, serverFile)
