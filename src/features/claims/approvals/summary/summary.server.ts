import { getEmployeeCode, loginFields } from '#base/identity'
import { settings } from '#base/settings'
import type { ApprovalRecord } from '#features/approvals/record'
import { both, count, first, list, map, number, type Read, record, reply, text, unread } from '#server/read'
import { day } from '#server/readDates'
import { coreService, microService, orNone, quiet } from '#server/servers'
import { amount } from '#ui/money'
import { approverTable } from '../../core/approvers.server'
import { storedVoucher } from '../../core/stored.server'

declare global {
  interface Settings {
    /** Asks for a claim's approvers where the login has no token. */
    fallbackToken: string
  }
}

const date = day('DD/MM/YYYY')

const figures = record({
  TransactionID: text,
  ClaimTypeID: text,
  ClaimSubTypeID: text,
  /** The sub-type's name. */
  ClaimDesc: text,
  /** In the base currency, with the voucher's extras. */
  ClaimedAmount: amount,
  /** What the approvers have left of it so far. */
  ActionAmount: amount,
  /** These two are in the bill's currency. */
  BillAmount: amount,
  ActionBillAmount: amount,
  ExchangeRate: amount,
  ForeignCurrencyCode: text,
  ForeignRoundDecimal: count,
  ActionRemarks: text,
  /** The first days of the months in which a loan's deduction may start. */
  DeductionMonths: map(list(date), days => days.filter(one => one !== undefined)),
  MaxEMI: count,
  DeductionStartDate: date,
  NoOfEMI: count,
})

/** Without its total a line was claimed as its voucher says, or higher: as it still stands with its extras. */
const line = map(
  both(figures, row => ({ voucher: storedVoucher(row) })),
  row => {
    const least = amount(row.voucher.ClaimAmount)
    const known = least && !row.ActionAmount?.gt(least) ? least : row.ActionAmount
    return { ...row, ClaimedAmount: row.ClaimedAmount ?? known }
  },
)
export type SentLine = Read<typeof line>

const head = record({ BaseCurrencyCode: text, isApprovalListPositionWise: number })

export const getClaimsTransactionDataForApprover = (claimID: string) =>
  microService.get(
    'getClaimsTransactionDataForApprover',
    { claimID },
    map(record({ table1: list(line), table2: first(head) }), ({ table1, table2 }) => ({
      lines: table1,
      ...table2,
    })),
    quiet,
  )

export function getApprovalList({ moduleCode, requestId }: ApprovalRecord, claimTypeId: string) {
  const { Token, TokenValue } = loginFields()
  const body = {
    ModuleCode: `${moduleCode}S`,
    EmployeeCode: getEmployeeCode(),
    Token: Token || settings.fallbackToken,
    TokenValue,
    Parameter1: claimTypeId,
    Parameter2: String(requestId),
  }
  return coreService.post('get_approval_list', body, approverTable, orNone)
}

/** With code 1 the claim still waits for the user. */
export const checkClaimPending = ({ requestId, id }: ApprovalRecord) =>
  microService.get('checkClaimPending', { claimID: requestId, ID: id }, reply(unread), { anyCode: true })
