import { type Amount, amount, type Money, sum, zero } from '#ui/money'

/** What an approver's entry for one voucher comes to. An amount above the bill counts as 0. */
export function validateApproveAmount(entered: Amount, bill: Money, remark: string) {
  const typed = amount(entered) ?? zero
  const isAboveBill = typed.gt(bill)
  const approved = isAboveBill ? zero : typed
  return { approved, isAboveBill, needsRemark: approved.lt(bill) && !remark.trim() }
}

/** With any advance, the whole approved total is credited to the charges account, and none to the salary. */
export function sanctionFigures(approved: Amount[], advance: Amount, { stopsAtZero = false } = {}) {
  const total = sum(approved)
  const taken = amount(advance) ?? zero
  const advanceAmountTaken = !taken.eq(0)
  const payable = total.minus(taken)
  return {
    total,
    advanceAmountTaken,
    payable: stopsAtZero && payable.lt(0) ? zero : payable,
    creditedToSalary: advanceAmountTaken ? zero : total,
    creditedToCharges: advanceAmountTaken ? total : zero,
  }
}
