import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { confirm, tell } from '#frame/popups'
import { type AnyView, html } from '#frame/view'
import { claimMoney, decimals } from '../../core/money'
import type { ClaimSave } from '../../core/save.server'
import { vouchersTotal } from '../../core/vouchers'
import { sendClaim } from '../../form/sendClaim'
import { withAnswer } from '../answer'
import { getClaimRequestId } from '../save'
import type { CodeClaim } from './codeClaim'
import { dataSetOf, totalWithCharges } from './vouchers'

/** A winter allowance below its maximum is submitted only where the user means it. */
async function getCheckEligibilityOnSubmit({ claim, rules }: CodeClaim) {
  const most = claim.type?.eligibleAmt
  if (!rules.isWinter || !most?.gt(claim.total)) return true
  const sums = {
    claimed: claimMoney(claim.total),
    most: claimMoney(most),
    lost: claimMoney(most.minus(claim.total)),
  }
  return !!(await confirm({
    title: t(textMessages.messageTitle.ohSnapTitle),
    message: t(
      'You are about to submit a request for less than maximum eligible amount. Kindly note that part amount cannot be claimed at a later instance.',
    ),
    content: html`<p>${t('You claim {claimed} of {most}. The other {lost} will be lost.', sums)}</p>`,
    btnText: t('Submit'),
  }))
}

/** The question has an answer from the start: whoever has left it there reads what they say. */
const isNoMeant = (question: string) =>
  confirm({ title: t(question), message: t('Your answer is “No”.'), btnText: t('Submit') })

/** Saves the claim as a draft or submits it, with "Yes" to its question where `isYes`. True once the servers have it. */
export async function submitVouchers(
  form: AnyView,
  codeClaim: CodeClaim,
  { IsSubmit, isYes }: Pick<ClaimSave, 'IsSubmit'> & { isYes: boolean },
) {
  const { claim, setUp } = codeClaim
  const { question } = codeClaim.disclaimers
  if (!claim.vouchers.length) return void tell('Please Add atleast 1 Voucher.', 'Alert')
  if (IsSubmit === '1' && question && !isYes && !(await isNoMeant(question))) return
  if (IsSubmit === '1' && !(await getCheckEligibilityOnSubmit(codeClaim))) return
  const named = claim.named()
  const subType = setUp.subTypes.find(({ claimSubTypeId }) => claimSubTypeId === named.ClaimSubTypeID)
  const vouchers = question ? withAnswer(claim.vouchers, question, isYes) : claim.vouchers
  const save = {
    ClaimRequestID: await getClaimRequestId(),
    ...named,
    XMLVariable1: dataSetOf(vouchers),
    IsSubmit,
    TotalAppliedAmount: vouchersTotal(claim.vouchers, totalWithCharges).toFixed(decimals()),
    PaymentTypeID: claim.paymentTypeId,
  }
  const { isSaved } = await sendClaim(form, claim, save, { isFuelConversion: subType?.isFuelConversion })
  return isSaved
}
