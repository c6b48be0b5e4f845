import type { Choice } from '#ui/choices'
import { chosenOf } from './fieldControls'
import { getLists } from './masters.server'
import type { TypeAndSubType } from './request'
import type { Voucher } from './vouchers'

export const FillPaymentMode = (question: TypeAndSubType) =>
  getLists(['PaymentId'], { ...question, travelRules: async () => 0 }, ['PaymentId']).PaymentId!

const isName = (mode = '') => Number.isNaN(Number(mode))

/** The servers give a stored payment mode by its name, and take it back only by its id. Empty for one that is gone. */
export const paymentIdOf = (stored = '', modes?: Choice[]) =>
  isName(stored) ? String(chosenOf(modes, stored)?.value ?? '') : stored

/** A stored claim's vouchers as they can be sent again. */
export function withPaymentIds(vouchers: Voucher[], ClaimTypeID: string) {
  const modes: Record<string, Promise<Choice[]>> = {}
  return Promise.all(
    vouchers.map(async voucher => {
      const { PaymentId, ClaimSubTypeID = '' } = voucher
      if (!isName(PaymentId)) return voucher
      modes[ClaimSubTypeID] ??= FillPaymentMode({ ClaimSubTypeID, ClaimTypeID })
      return { ...voucher, PaymentId: paymentIdOf(PaymentId, await modes[ClaimSubTypeID]) || '0' }
    }),
  )
}
